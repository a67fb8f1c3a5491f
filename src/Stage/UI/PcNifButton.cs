namespace ZyrMobile.Stage.UI;

/// <summary>Marks the buttons of windows built from control files, which sound different.</summary>
public sealed class PcNifButton : Component;
