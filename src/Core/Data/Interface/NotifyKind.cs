namespace ZyrMobile.Data;

/// <summary>The three banners in the middle of the screen.</summary>
public enum NotifyKind { Notice, Warning, Quest }
