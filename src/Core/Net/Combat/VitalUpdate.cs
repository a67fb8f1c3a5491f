namespace ZyrMobile.Net;

/// <summary>New HP, MP, a pet's hunger or abnormal states; null for what was not sent.</summary>
public readonly record struct VitalUpdate(uint UniqueId, ushort ChangeType, uint? Hp, uint? Mp, ushort? Hgp, uint? Abnormal);
