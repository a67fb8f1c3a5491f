namespace ZyrMobile.Net;

/// <summary>One buff as party, target and pet windows show it.</summary>
/// <param name="IconPath">Path of the picture in the game files.</param>
/// <param name="Admitted">It should hide its owner, yet he is seen.</param>
public readonly record struct BuffViewerSlotInfo(string? IconPath, string? Tip, bool Admitted);
