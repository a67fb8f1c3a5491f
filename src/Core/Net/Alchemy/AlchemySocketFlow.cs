using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>
/// The page on which holes are punched into an item, filled with stones and emptied. The server does each job; the page
/// draws itself anew after <see cref="Changed"/>, and gauge and effect in each frame.
/// </summary>
public sealed partial class AlchemySocketFlow
{
    public const string SheetInsert = @"interface\alchemy\alcm_socket_fx01.ddj", SheetRemove = @"interface\alchemy\alcm_socket_fx02.ddj";
    public const int EffectFrames = 24;

    const int PunchCursor = ClientCursors.SocketPunchId, RemoveCursor = ClientCursors.SocketRemoveId, NoCursor = -1;
    const int ArmorStone = 2, WeaponStone = 1;
    const ushort NoSuchPlace = 0x187A;
    const string RemoveText = "UIIT_CTL_SOCKET_BUTTON_REMOVE", CancelText = "UIIT_CTL_ALCHEMYBOX_BUTTON_DISMANTLING_CANCEL";

    readonly Inventory bag;
    readonly GameData data;
    readonly StepTimer gaugeTimer, effectTimer;

    int gaugeMs;
    Job job;
    object? question; // the open one; answers to older ones mean nothing
    uint stoneOut;
    ushort skillOut;

    public AlchemySocketFlow(Inventory bag, GameData data)
    {
        (this.bag, this.data) = (bag, data);
        (gaugeTimer, effectTimer) = (new(AlchemyGaugeTime.StepSeconds, StepGauge), new(AlchemyEffectTime.PictureSeconds, StepEffect));
        Clear();
    }

    public enum Mode { Idle, Punch, Remove, Insert }

    /// <summary>Punching and removing are asked for once the gauge is full. From then on an answer will come.</summary>
    enum Job { None, Begun, Sent }

    /// <param name="Stone">To be shown; null for an empty hole.</param>
    public readonly record struct Socket(bool Punched, ZyrItem? Stone = null, ushort Skill = 0);

    public Mode State { get; private set; }

    /// <summary>A job is under way.</summary>
    public bool Working => job != Job.None;
    public ZyrItem? Equipment { get; private set; }
    public byte EquipmentSlot { get; private set; }
    public Socket[] Sockets { get; } = new Socket[SocketProtocol.SocketCount];
    public int Selected { get; private set; } = -1;

    public bool MakeEnabled { get; private set; }
    public bool RemoveEnabled { get; private set; }

    // Keys of texts.
    public string RemoveKey { get; private set; } = RemoveText;
    public string HelpKey { get; private set; } = HelpOf(Mode.Idle);

    /// <summary>The item's name with its plus.</summary>
    public string NameLine { get; private set; } = "";

    /// <summary>0 to 1.</summary>
    public float Gauge { get; private set; }

    /// <summary>The running effect's picture, and the socket under it.</summary>
    public string? EffectSheet { get; private set; }
    public int EffectFrame { get; private set; }
    public int EffectSocket { get; private set; } = -1;

    // What the window does for the page; one that isn't set does nothing.
    public Action<Packet>? Send { get; set; }
    public Action<string>? Sound { get; set; }
    public Action<string>? Line { get; set; }
    public Action<string>? GameLine { get; set; }

    /// <summary>A refusal by type of message and code.</summary>
    public Action<int, ushort>? Refused { get; set; }
    public Action<string, Action<bool>>? Ask { get; set; }
    public Func<string, string?>? Text { get; set; }
    public Func<int>? MinimumDegree { get; set; }
    public Func<uint, int>? SkillLevel { get; set; }

    /// <summary>No stone in the bag lends this skill any more.</summary>
    public Action<ushort>? SkillGone { get; set; }
    public Action? Changed { get; set; }
    public Func<uint, ItemParams?>? Params { get; set; }

    /// <summary>How many sockets an item can have.</summary>
    public Func<uint, int>? SocketCount { get; set; }

    /// <summary>What the pointer is to pick; -1 for nothing.</summary>
    public Func<int>? CursorMode { get; set; }
    public Action<int>? SetCursor { get; set; }

    public void Show()
    {
        Clear();
        HelpKey = HelpOf(Mode.Idle);
        Changed?.Invoke();
    }

    /// <summary>The page is left. What the server works on goes on until it answers.</summary>
    public void Leave()
    {
        if (Working && State == Mode.Insert)
        {
            StopEffect();
            Send?.Invoke(SocketProtocol.Cancel());
        }
        Reset();
        Clear();
    }

    /// <summary>The player picks no hole after all.</summary>
    public void DropCursor()
    {
        if (State is Mode.Punch or Mode.Remove && job != Job.Sent)
            Reset();
    }

    /// <summary>An item of the bag was let go over a socket, or over the page (-1); true when the page took it.</summary>
    public bool Drop(ZyrItem? item, byte bagSlot, int socket)
    {
        if (item?.Ref is not { } row || State != Mode.Idle || Working)
            return false;
        if (row.Type.IsEquipment)
        {
            if (IsTooSimple(row))
            {
                GameLine?.Invoke(Say("UIIT_MSG_SOCKET_LEVEL_MISMATCH"));
                return false;
            }
            if (!CanHaveSockets(item, row))
                return Refuse(SocketProtocol.CantTakeSockets);
            Load(item, bagSlot);
            return true;
        }
        return SocketProtocol.IsSocketStone(row.Type) ? DropStone(item, bagSlot, socket) : Refuse(SocketProtocol.NotForSockets);
    }

    public void MakeButton() => BeginPick(MakeEnabled, Mode.Punch, PunchCursor);

    /// <summary>Takes a stone out, or cancels putting one in.</summary>
    public void RemoveButton()
    {
        if (RemoveEnabled && Working && State == Mode.Insert)
            Send?.Invoke(SocketProtocol.Cancel());
        else
            BeginPick(RemoveEnabled, Mode.Remove, RemoveCursor);
    }

    public void SocketTapped(int socket)
    {
        if (State is not (Mode.Punch or Mode.Remove) || Working || question != null)
            return;
        if (socket is < 0 or >= SocketProtocol.SocketCount)
        {
            Reset();
            return;
        }
        Selected = socket;
        var hole = Sockets[socket];
        if (State == Mode.Punch && !hole.Punched)
            Begin(Mode.Punch, AlchemyGaugeTime.PunchMs);
        else if (State == Mode.Remove && hole is { Punched: true, Stone: { } stone })
        {
            (stoneOut, skillOut) = (stone.RefItemId, hole.Skill);
            AskAbout("UIIT_STT_SOCKET_OUT", stone, () =>
            {
                Begin(Mode.Remove, AlchemyGaugeTime.PunchMs);
                PlayEffect(SheetRemove);
            });
        }
        else
        {
            Refuse(State == Mode.Punch ? SocketProtocol.AlreadyPunched : hole.Punched ? SocketProtocol.HoleEmpty : SocketProtocol.NotPunched);
            Reset();
        }
    }

    /// <summary>The server has answered, and the bag already holds what it sent.</summary>
    public void OnAnswer(SocketAnswer? answer)
    {
        if (answer is { Result: SocketAnswer.Refused, Action: not SocketProtocol.ActionCancel } or { Result: not SocketAnswer.Refused, Action: SocketProtocol.ActionCancel })
            Failed();
        else if (answer is { Result: not SocketAnswer.Refused, Item: { } item })
            Done(answer.Action, answer.Slot, item);
    }

    /// <summary>The server stays silent: the page takes items again.</summary>
    public void GiveUp()
    {
        if (!Working)
            return;
        Failed();
        Reset();
    }

    /// <summary>Something in the bag changed; the page lets go of an item that isn't where it was, and offers what there are tools for.</summary>
    public void BagChanged()
    {
        if (Equipment != null && job != Job.Sent && bag.Get(EquipmentSlot) is var there && there != Equipment)
        {
            // The server may describe the same item anew.
            if (there?.RefItemId == Equipment.RefItemId && !bag.Slots.ContainsValue(Equipment))
            {
                Describe(there);
                return;
            }
            Reset();
            Clear();
        }
        else if (!Working)
        {
            // The last drill may be gone, or the first one there.
            UpdateButtons();
            Changed?.Invoke();
        }
    }

    public void Tick(float deltaTime)
    {
        // Escape ended the picking.
        if (State is Mode.Punch or Mode.Remove && !Working && question == null && CursorMode?.Invoke() < 0)
            Reset();
        gaugeTimer.Tick(deltaTime);
        effectTimer.Tick(deltaTime);
    }

    static string HelpOf(Mode mode) => mode switch
    {
        Mode.Punch => "UIIT_STT_SOCKET_HELP_SOCKET_ADD",
        Mode.Remove => "UIIT_STT_SOCKET_HELP_SOCKET_MAKE",
        Mode.Insert => "UIIT_STT_SOCKET_HELP_SOCKET_REMOVE",
        _ => "UIIT_STT_SOCKET_HELP_SOCKET_DEFAULT",
    };
}
