/*
 * Gives all renderers below a model a fixed light of their own through shader properties; Shine
 * doesn't look at the hour, so its caller has to ask IsLit.
 */
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>Lights the characters from beside the camera in the hours in which the land is dark.</summary>
static class LobbyLamp
{
    const float Dusk = 19.5f, Dawn = 6;

    static readonly Vector4 toLamp = new(0.35f, 0.55f, 0.76f, 1), around = new(0.3f, 0.31f, 0.38f, 1), color = new(0.46f, 0.41f, 0.34f, 1);
    static readonly PropertyName way = "_ZyrOwnLightDir", ambient = "_ZyrOwnLightAmbient", light = "_ZyrOwnLightDiffuse";

    /// <summary>
    /// The span runs over midnight, hence "or": 19.5 and 22 are lit, 5.9 is too, 6 is not.
    /// </summary>
    public static bool IsLit(float hour) => hour is >= Dusk or < Dawn;

    public static void Shine(ZyrModel model)
    {
        List<Renderer> renderers = [];
        // Takes inactive renderers too, so parts switched on later are lit alike.
        model.Owner.CollectBelow(renderers, inactiveToo: true);
        foreach (var renderer in renderers)
        {
            renderer.Properties!.Set(way, toLamp);
            renderer.Properties.Set(ambient, around);
            renderer.Properties.Set(light, color);
        }
    }
}
