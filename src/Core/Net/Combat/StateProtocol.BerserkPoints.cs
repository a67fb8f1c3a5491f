namespace ZyrMobile.Net;

// How many points the player needs to go berserk.
static partial class StateProtocol
{
    /// <summary>Points that fill the berserk bar.</summary>
    public const byte MaxVuve = 5;
}
