import { onBeforeUnmount, onMounted, ref, type Ref } from 'vue'

type CameraState = 'starting' | 'running' | 'missing'

/** Shows the back camera in a video element as long as the component lives. */
export function useCamera(video: Ref<HTMLVideoElement | null>): Ref<CameraState> {
  const state = ref<CameraState>('starting')
  let stream: MediaStream | undefined
  let isGone = false

  onMounted(async () => {
    try {
      // Missing on pages that are not secure.
      stream = await navigator.mediaDevices.getUserMedia({
        video: { facingMode: 'environment', width: { ideal: 1920 }, height: { ideal: 1080 } },
      })
      if (isGone) return stop()
      video.value!.srcObject = stream
      await video.value!.play()
      state.value = 'running'
    } catch {
      state.value = 'missing'
    }
  })
  onBeforeUnmount(() => {
    isGone = true
    stop()
  })

  function stop(): void {
    stream?.getTracks().forEach((track) => track.stop())
  }

  return state
}
