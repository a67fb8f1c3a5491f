using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

// Leaving sight. How somebody appears stands in ZyrAppear.
public sealed partial class ZyrEntity
{
    const float FadeOutSeconds = 1.5f;

    float fadeLeft = -1;

    /// <summary>It fades out.</summary>
    public bool Disappearing => fadeLeft >= 0;

    /// <summary>Fades out, then destroys itself.</summary>
    public void Disappear()
    {
        if (Disappearing)
            return;
        fadeLeft = FadeOutSeconds;
        walk.StopInPlace();
        foreach (var component in Owner.Components)
            if (component is Collider collider)
                collider.IsEnabled = false;
        ShowPlate();
        if (!Model.Lives())
            Owner.Destroy();
    }

    /// <returns>Whether it is gone.</returns>
    bool FadedAway(float seconds)
    {
        fadeLeft = Math.Max(fadeLeft - seconds, 0);
        if (fadeLeft > 0)
        {
            ZyrModelAlpha.Set(Model, fadeLeft / FadeOutSeconds);
            return false;
        }
        Owner.Destroy();
        return true;
    }
}
