using KestravaSecurityApi;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// What an NPC has opened for the player, who can do nothing else until it ends. Whoever shows it ends it here. What nobody
/// shows, as when its window can't be built, is ended by Escape and after a while by itself.
/// </summary>
public sealed class NpcService(WorldServices world)
{
    /// <summary>Seconds. Some things show only when the server has described them.</summary>
    const double LongestUnseen = 10;

    readonly NpcTalkLock opened = new();
    readonly AwaitedAnswer end = new(), leave = new();

    /// <summary>Who was asked last to open something, and who has done so.</summary>
    uint asked, opener;

    /// <summary>Since when nothing shows what he does, on <see cref="Clock.Real"/>.</summary>
    double unseenSince = double.PositiveInfinity;

    public bool HoldsPlayer => opened.Held;

    /// <summary>An NPC was asked to let go and is silent: the player goes all the same.</summary>
    public bool IsOverdue => HoldsPlayer && end.IsOverdue;

    /// <summary>Whose talk is to end. When the answer comes, the player may have begun another one.</summary>
    public uint Closing { get; private set; }

    /// <summary>The player has turned away from whom he asked last: what that one still says isn't for him any more.</summary>
    public bool IsLeft => leave.IsPending;

    /// <summary>Whose talk has ended before it opened, so that it doesn't show; 0 once the player turns to that one again.</summary>
    public uint Unopened { get; private set; }

    // A scene or a hidden interface may lie over what he does.
    bool IsSeen => OpenWindows.All.Length > 0 || world.ScriptMode || world.InterfaceHidden;

    /// <summary>Asks an NPC to let go of the player.</summary>
    /// <returns>Whether somebody holds him until the answer comes.</returns>
    public bool End(uint npc)
    {
        world.Send(NpcProtocol.Close(npc));
        return HoldsPlayer;
    }

    /// <summary>The same with whoever holds the player; false when nobody does, or has been asked already.</summary>
    public bool End() => HoldsPlayer && !end.IsPending && End(opener);

    /// <summary>The same, if it is this one who holds him.</summary>
    public bool EndIfHeldBy(uint npc) => npc == opener && End();

    /// <summary>Ends a talk that the player has asked for, but that hasn't opened yet.</summary>
    public void EndUnopened(uint npc)
    {
        End(npc);
        Unopened = npc;
    }

    /// <summary>Once a frame.</summary>
    public void Tick()
    {
        if (!HoldsPlayer || IsSeen)
            unseenSince = double.PositiveInfinity;
        else
            unseenSince = Math.Min(unseenSince, Clock.Real);
        if (Clock.Real - unseenSince > LongestUnseen)
            End();
    }

    /// <summary>A request to an NPC has left, whoever sent it.</summary>
    public void OnSent(Packet request)
    {
        if (request.Opcode == NpcProtocol.OpenRequest)
        {
            asked = BitConverter.ToUInt32(request.GetBytes());
            leave.Answered();
        }
        else if (request.Opcode == NpcProtocol.CloseRequest)
        {
            Closing = BitConverter.ToUInt32(request.GetBytes());
            end.Asked();
            leave.Asked();
        }
        else if (request.Opcode == CombatProtocol.SelectRequest && BitConverter.ToUInt32(request.GetBytes()) == Unopened)
            Unopened = 0;
    }

    /// <param name="offers">What else the NPC does.</param>
    public void OnOpened(Packet answer, IReadOnlyList<byte>? offers)
    {
        end.Answered();
        if (opened.OnOpenAnswer(answer, offers))
            opener = asked;
    }

    /// <summary>Whoever isn't there any more can't let go of the player.</summary>
    public void OnLeft(uint npc)
    {
        if (npc == opener)
            Ended();
    }

    /// <summary>The player is free.</summary>
    public void Ended()
    {
        opened.Clear();
        end.Answered();
        leave.Answered();
        Closing = 0;
    }
}
