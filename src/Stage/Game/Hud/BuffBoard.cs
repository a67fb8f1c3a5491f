using ZyrMobile.Data;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Net;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Icons of the player's buffs, bad states, countdowns and timed items, in two rows. Ends of countdowns are readings of
/// the real clock in seconds: the server times them too.
/// </summary>
public sealed partial class BuffBoard
{
    public BuffBoard(UiRect parent, float scale, Func<string, string?> text) => Root = ZyrUi.Rect(parent, "BuffBoard");

    public UiRect Root { get; }
    public int Count { get; private set; }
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
    public void Add(in BoardBuff buff) { }

    /// <summary>Takes an icon away at once.</summary>
    public void Remove(uint key) { }

    /// <summary>Lets an icon fade away; true when it is in the upper row.</summary>
    public bool End(uint key) => false;
    public bool SetLeft(uint key, long msLeft) => false;

    public void SetState(in AbnormalState state, string? picture, bool endless) { }
    public void RemoveState(uint bit) { }

    /// <summary>Lists the buffs of the upper row in their order.</summary>
    /// <param name="stopped">Whether each is without effect.</param>
    public void UpperBuffKeys(List<uint> keys, List<uint>? skills = null, List<bool>? stopped = null) { }

    /// <summary>Marks a buff of that list as without effect.</summary>
    public void SetStoppedAt(int index, bool stopped) { }

    /// <summary>Takes everything away, when a teleport begins.</summary>
    public void Clear() { }

    /// <summary>Takes away what ends with the player's death.</summary>
    /// <param name="stays">Whether the buff of a skill outlives it.</param>
    /// <param name="gone">Gets the keys of the others.</param>
    public void ResetAtDeath(Func<uint, bool>? stays, List<uint> gone) { }

    /// <summary>Once a frame.</summary>
    public void Tick() { }
}
