namespace ZyrMobile.Stage.Game;

/// <summary>Gives people other bodies when the server says so.</summary>
public sealed class ZyrTransformFeature : WorldFeature
{
}
