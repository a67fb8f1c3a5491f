namespace ZyrMobile.Data;

/// <summary>One fortress. A scale other than 0 marks a small one.</summary>
public readonly record struct SiegeFortressRow(uint Id, string CodeName, string? NameStrId, byte Scale);
