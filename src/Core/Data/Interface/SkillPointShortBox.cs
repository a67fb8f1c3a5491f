namespace ZyrMobile.Data;

/// <summary>The box that says that the skill points don't suffice for a skill.</summary>
public static class SkillPointShortBox
{
    public const int Box = 9, Width = 308, Height = 148, FromCentreX = -154, FromCentreY = -74;
    public const int TextX = 0, TextY = 52, TextWidth = 300, TextHeight = 12;
    public const string TitleKey = "UIIT_STT_CONFIRM_BOX", TitleFallback = "Confirmation window";
    public const string TextKey = "UIIT_STT_SKILL_POINT_INSUFFICIENCY",
        TextFallback = "You can't learn the current skill due to insufficient skill points.";

    public static readonly BoxButton[] Buttons = [new(202, 112, 99, 76, 24, "UIIT_CTL_CONFIRM", "Confirm", null, 2)];

    public static bool Short(uint skillPoints, uint cost) => skillPoints < cost;
}
