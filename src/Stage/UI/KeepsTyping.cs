namespace ZyrMobile.Stage.UI;

/// <summary>What is typed is for this box or panel, whatever of it is pressed meanwhile.</summary>
sealed class KeepsTyping : Component, IKeepsTyping;
