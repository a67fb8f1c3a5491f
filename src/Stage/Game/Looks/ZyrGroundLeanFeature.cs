namespace ZyrMobile.Stage.Game;

/// <summary>Lets those who run lean with the ground.</summary>
public sealed class ZyrGroundLeanFeature : WorldFeature
{
}
