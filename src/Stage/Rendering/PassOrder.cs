namespace ZyrMobile.Stage.Rendering;

/// <summary>
/// In which order passes follow each other once the scene is drawn: probes need only its depth, and the sun's flare
/// must not glow on top of what it is.
/// </summary>
static class PassOrder
{
    public const int EffectProbes = 0, FlareProbes = 10, Glow = 20, Flare = 30;
}
