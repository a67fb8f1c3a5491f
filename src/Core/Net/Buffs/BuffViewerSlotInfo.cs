namespace ZyrMobile.Net;

/// <summary>One buff as party, target and pet windows show it.</summary>
/// <param name="IconPath">Path of the picture in the game files.</param>
/// <param name="Admitted">False for one without effect.</param>
public readonly record struct BuffViewerSlotInfo(string? IconPath, string? Tip, bool Admitted);
