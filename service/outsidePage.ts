/** Stands for every site outside the client: assistant, boards. It names what it was opened with, without values. */
export const outsidePage = `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>外部页面</title>
<style>
  body { margin: 0; padding: 20vh 24px; font: 16px/1.6 sans-serif; color: #5c6370; text-align: center }
  h1 { font-size: 20px; color: #1d2129 }
</style>
<h1>外部网站</h1>
<p>正式使用时，这里显示系统设置中指定的网站。</p>
<p id="address"></p>
<p id="parameters"></p>
<script>
  const [page, query = ''] = location.hash.slice(1).split('?')
  const names = [...new URLSearchParams(location.search).keys(), ...new URLSearchParams(query).keys()]
  document.querySelector('#address').textContent = location.pathname + (page && '#' + page)
  document.querySelector('#parameters').textContent = names.length ? '收到：' + names.join('、') : ''
</script>
</html>
`
