using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>Fades a model by steps of a byte. One that can't be seen isn't drawn, its effects included.</summary>
public sealed class LobbyModelAlpha(ZyrModel? model) : IDisposable
{
    readonly List<Renderer> hidden = [];
    int applied = -1;

    public void Apply(byte alpha)
    {
        if (alpha == applied || !model.Lives())
            return;
        applied = alpha;
        if (alpha > 0)
            Unhide();
        else if (hidden.Count == 0)
            Hide(model);
        if (alpha > 0)
            ZyrModelAlpha.Set(model, alpha / 255f);
    }

    /// <summary>For a model that goes with it; one that stays gets 255 first.</summary>
    public void Dispose() => Unhide();

    void Hide(ZyrModel faded)
    {
        faded.Owner.CollectBelow(hidden, inactiveToo: true);
        foreach (var renderer in hidden)
            renderer.Hidden = true;
    }

    void Unhide()
    {
        foreach (var renderer in hidden)
            if (renderer.Lives())
                renderer.Hidden = false;
        hidden.Clear();
    }
}
