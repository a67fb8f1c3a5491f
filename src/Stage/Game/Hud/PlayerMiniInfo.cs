using ZyrMobile.Engine;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Net;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The player's own panel: name, level, vitals, experience and the berserk bar.</summary>
public sealed class PlayerMiniInfo
{
    public PlayerMiniInfo(UiRect parent, HudKit kit)
    {
        Root = ZyrUi.Rect(parent, "PlayerMiniInfo");
        Root.Owner.Add<PlayerMiniInfoRef>(found => found.Info = this);
    }

    public UiRect Root { get; }
    public PcText? Name { get; private set; }
    public PcText? Level { get; private set; }
    public ZyrGauge? Hp { get; private set; }
    public ZyrGauge? Mp { get; private set; }

    /// <summary>The player tapped the panel, and so himself.</summary>
    public Action? SelfSelected { get; set; }

    /// <summary>The button for unspent stat points.</summary>
    public Action? OpenCharacter { get; set; }
    public Action? Berserk { get; set; }
    public Action? CharacterInfo { get; set; }

    public void SetVitals(long hp, long maxHp, long mp, long maxMp) { }

    /// <summary>Gives the berserk bar the look of a level.</summary>
    public void ChooseBerserkPictures(byte vuveLevel) { }

    /// <param name="fraction">Of the way to the next level.</param>
    public void SetExp(double fraction) { }
    public void SetStats(CharacterStats? stats, int level) { }
    public void SetStatPoints(int points) { }

    /// <summary>Shows how often the player killed others, if ever.</summary>
    public void SetPk(byte daily, ushort total, uint penalty, Func<string, string?> texts) { }

    /// <param name="points">Berserk points, 0 to 5.</param>
    public void SetVuve(byte points) { }
    public void SetSelected(bool on) { }

    /// <param name="country">0 Chinese, 1 European.</param>
    public void SetRace(int country) { }
    public void SetLeader(bool on) { }
    public void SetPortrait(Texture? face) { }

    /// <param name="stepMs">Time until the bar loses its next point.</param>
    public void StartBerserk(int stepMs) { }

    /// <summary>Once a frame, with the player's wishes for warnings.</summary>
    public void Tick(bool hpWarning, bool mpWarning, bool warningSound) { }
}

/// <summary>Finds the player's own panel below the HUD's root.</summary>
public sealed class PlayerMiniInfoRef : Component
{
    public PlayerMiniInfo? Info { get; set; }
}
