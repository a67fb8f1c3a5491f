namespace ZyrMobile.Net;

/// <summary>How fast the effects of the alchemy window play: preparation, success and failure.</summary>
public static class AlchemyEffectTime
{
    /// <summary>Each picture of an effect shows for so long.</summary>
    public const float PictureSeconds = 0.05f;
}
