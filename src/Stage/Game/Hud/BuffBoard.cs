using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Icons of the player's buffs, countdowns and timed items in the upper rows, and of bad states and curses below. Ends are
/// readings of the real clock in seconds: the server times them too.
/// </summary>
public sealed partial class BuffBoard
{
    // Below the screen's top, in HUD units. How many stand in a row, HudRules.BuffRows knows.
    const int Top = 10;
    const int MaxIcons = 64;

    readonly float scale;
    readonly Func<string, string?> text;
    readonly List<BoardIcon> upper = new(MaxIcons), lower = new(MaxIcons);
    readonly Stack<BoardIconView> spare = [];
    int left;

    /// <param name="scale">Canvas units of a HUD unit.</param>
    public BuffBoard(UiRect parent, float scale, Func<string, string?> text)
    {
        (this.scale, this.text) = (scale, text);
        Root = ZyrUi.Rect(parent, "MagicStateBoard");
        BuildTip();
        LayOut();
        // Empty places are free.
        ScreenSpace.Of(parent).Claim(ScreenPlace.Buffs, Root, () => Count == 0 ? default : new(Math.Min(Math.Max(MaxLevelBuff.UpperCells(upper.Count, MaxLevelShown), lower.Count), HudRules.BuffsPerRow) * HudRules.BuffStepX * scale, Root.Size.Y));
    }

    public UiRect Root { get; }
    public int Count => upper.Count + lower.Count;
    public bool MaxLevelShown { get; private set; }

    /// <summary>The player fights; some timed items run down only then.</summary>
    public Func<bool>? Fighting { get; set; }

    /// <summary>Label of the button in a timed item's tooltip; null for none.</summary>
    public Func<BoardItemEntry, string?>? ItemAction { get; set; }
    public Action<BoardItemEntry>? ItemClicked { get; set; }

    /// <summary>The player wants a buff to end; gets its key.</summary>
    public Action<uint>? CancelRequested { get; set; }
    public Func<BuffProtocol.CancelKind, bool>? CancelAvailable { get; set; }

    /// <summary>Key, and whether it stood in the upper row.</summary>
    public Action<uint, bool>? EntryGone { get; set; }

    /// <summary>Adds the tooltip of a timed item that has so many milliseconds left.</summary>
    public Action<BoardItemEntry, long, List<TooltipLine>>? ItemLines { get; set; }

    /// <summary>Shows an icon in place of the one with the same key.</summary>
    public void Add(in BoardBuff buff)
    {
        Remove(buff.Key);
        Put(buff.Lower ? lower : upper, new()
        {
            Key = buff.Key, Buff = buff, Ends = buff.Endless ? 0 : buff.Ends, Total = buff.Endless ? 0 : buff.Total,
        }, buff.Picture);
    }

    /// <summary>Takes an icon away at once.</summary>
    public void Remove(uint key) => Drop(FindBuff(upper, key) ?? FindBuff(lower, key));

    /// <summary>Lets an icon fade away; true when it is in the upper row.</summary>
    public bool End(uint key)
    {
        if (FindBuff(upper, key) is { } buff)
        {
            Fade(buff);
            return true;
        }
        Drop(FindBuff(lower, key));
        return false;
    }

    /// <returns>False for a buff that isn't here.</returns>
    public bool SetLeft(uint key, long msLeft)
    {
        if ((FindBuff(upper, key) ?? FindBuff(lower, key)) is not { } buff)
            return false;
        if (!buff.Buff.Endless)
        {
            var left = BuffTooltip.RefreshedLeftMs(buff.TotalMs, msLeft) / 1000d;
            (buff.Ends, buff.Total) = (Clock.Real + left, Math.Max(buff.Total, left));
            Renew(buff);
        }
        return true;
    }

    public void SetState(in AbnormalState state, string? picture, bool endless)
    {
        if (AbnormalStates.IndexOf(state.Bit) < 0)
            return;
        var bit = state.Bit;
        if ((lower.Find(icon => icon.IsState && icon.Key == bit) ?? Put(lower, new() { IsState = true, Key = bit }, picture)) is not { } icon)
            return;
        icon.State = state;
        icon.Total = state.DurationMs / 1000d;
        icon.Ends = endless || state.DurationMs == 0 ? 0 : Clock.Real + (state.DurationMs - (double)state.ElapsedMs) / 1000;
        Renew(icon);
    }

    public void RemoveState(uint bit) => Drop(lower.Find(icon => icon.IsState && icon.Key == bit));

    /// <summary>Lists the buffs of the upper row in their order.</summary>
    /// <param name="stopped">Whether each is without effect.</param>
    public void UpperBuffKeys(List<uint> keys, List<uint>? skills = null, List<bool>? stopped = null)
    {
        keys.Clear();
        skills?.Clear();
        stopped?.Clear();
        foreach (var icon in upper)
        {
            if (!icon.IsBuff)
                continue;
            keys.Add(icon.Key);
            skills?.Add(icon.Buff.SkillId);
            stopped?.Add(icon.Stopped);
        }
    }

    /// <summary>Marks a buff of that list as without effect.</summary>
    public void SetStoppedAt(int index, bool stopped)
    {
        foreach (var icon in upper)
        {
            if (!icon.IsBuff || index-- != 0)
                continue;
            if (icon.Stopped == stopped)
                return;
            icon.Stopped = stopped;
            RefillTip(icon);
            return;
        }
    }

    /// <summary>Takes everything away, when a teleport begins.</summary>
    public void Clear()
    {
        for (var i = upper.Count - 1; i >= 0; i--)
            Drop(upper[i]);
        for (var i = lower.Count - 1; i >= 0; i--)
            Drop(lower[i]);
    }

    /// <summary>Takes away what ends with the player's death.</summary>
    /// <param name="stays">Whether the buff of a skill outlives it.</param>
    /// <param name="gone">Gets the keys of the others.</param>
    public void ResetAtDeath(Func<uint, bool>? stays, List<uint> gone)
    {
        for (var i = upper.Count - 1; i >= 0; i--)
            if (upper[i].IsBuff && stays?.Invoke(upper[i].Buff.SkillId) != true)
                TakeBuff(upper[i]);
        for (var i = lower.Count - 1; i >= 0; i--)
            TakeBuff(lower[i]);

        void TakeBuff(BoardIcon icon)
        {
            if (icon.IsBuff)
                gone.Add(icon.Key);
            Drop(icon);
        }
    }

    // One that fades is over; the same buff may begin anew beside it.
    static BoardIcon? FindBuff(List<BoardIcon> row, uint key)
    {
        foreach (var icon in row)
            if (icon.IsBuff && !icon.IsFading && icon.Key == key)
                return icon;
        return null;
    }

    /// <returns>Null when there is no room.</returns>
    BoardIcon? Put(List<BoardIcon> row, BoardIcon icon, string? picture)
    {
        if (row.Count == MaxIcons)
            return null;
        var view = spare.TryPop(out var old) ? old : EndedByHand(new(Root, scale, ToggleTip, RestOn, LeaveIcon));
        view.Show(icon, picture);
        row.Add(icon);
        LayOut();
        ShowTime(icon, Clock.Real);
        return icon;
    }

    void Drop(BoardIcon? icon)
    {
        if (icon == null || !upper.Remove(icon) && !lower.Remove(icon))
            return;
        if (icon == explained)
            CloseTip();
        icon.View.PutBy();
        spare.Push(icon.View);
        LayOut();
    }

    /// <summary>Shows what changed about an icon.</summary>
    void Renew(BoardIcon icon)
    {
        ShowTime(icon, Clock.Real);
        RefillTip(icon);
    }

    void LayOut()
    {
        left = BrenxLookOptions.BuffBoardX;
        var cells = MaxLevelBuff.UpperCells(upper.Count, MaxLevelShown);
        var (width, height) = HudRules.BoardSize(cells, lower.Count);
        PcLayoutBuilder.Move(Root, left, Top, width, height, scale);
        for (var i = 0; i < upper.Count; i++)
        {
            var (x, y) = HudRules.BuffCell(MaxLevelBuff.BuffCellIndex(i, MaxLevelShown));
            upper[i].View.MoveTo(x, y);
        }
        for (var i = 0; i < lower.Count; i++)
        {
            var (x, y) = HudRules.CurseCell(i, cells);
            lower[i].View.MoveTo(x, y);
        }
        PlaceTip();
    }
}
