namespace ZyrMobile.Data;

// How large the stick is that one walks with, and where it rests.
public static partial class OriginHud
{
    public const float JoystickBase = 160, JoystickKnob = 74, JoystickTravel = 66, RideTapRadius = 35;

    /// <summary>How much larger than that the stick is shown.</summary>
    public const float JoystickScale = 1.3f;
    public const float StickBase = JoystickBase * JoystickScale, StickKnob = JoystickKnob * JoystickScale;
    public const float StickTravel = JoystickTravel * JoystickScale, StickRideTapRadius = RideTapRadius * JoystickScale;

    /// <summary>Where the middle of the stick rests, from the lower left of a screen so high.</summary>
    public static (float X, float Y) JoystickDefault(float height) => (height / 4, height / 4 - 35);
}
