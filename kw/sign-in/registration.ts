interface Registration {
  company: string
  contactPerson: string
  phone: string
  checkNum: string
}

/** What the server must still be told, in the order of the form. A key stands for a confirmed phone number. */
export function missingEntry(form: Registration, key: string): string | undefined {
  if (!form.company) return '请输入公司名称'
  if (!form.contactPerson) return '请输入联系人'
  if (!key && !form.phone) return '请输入手机号'
  if (!key && !form.checkNum) return '请输入验证码'
}

/** People paste numbers the way they are written elsewhere: "138 0013-8000". */
export function phoneFault(phone: string): string | undefined {
  if (!phone) return '请输入手机号码'
  if (!/^1[3-9]\d{9}$/.test(phone)) return '手机号码格式错误'
}
