using System.Globalization;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Where NPCs and gates lead. Players choose a way, and the walk that goes by itself takes one.
public sealed partial class ZyrNpcWindow
{
    const int MostWays = 64;
    const byte NpcMessages = TradeMessages.Npc;

    readonly AwaitedAnswer teleport = new(patience: 3);

    /// <summary>One way from a point, as it counts for the rules.</summary>
    readonly record struct Way(TeleportLink Link, TeleportPoint Goal, bool IsOpen);

    /// <summary>The server answered a teleport, so another one may be asked for.</summary>
    public void TeleportAnswered() => teleport.Answered();

    /// <summary>Asks an NPC to teleport the player on his way; true when the request went out.</summary>
    public bool AutoPathTeleport(ZyrEntity npc, uint destination)
    {
        if (npc != Npc || !TalkShown || teleport.IsPending)
            return false;
        if (TeleportPointOf(npc) is { } from)
            foreach (var way in Ways(npc, from))
            {
                if (way.Goal.Id != destination)
                    continue;
                var refusal = Refusal(npc);
                if (refusal == 0 && way.IsOpen)
                    break;
                // Nothing leaves, but the next try waits as long.
                teleport.Asked();
                Refuse(refusal);
                Handlers.Run(AutoPathRowUnusable, "when a way was closed");
                return false;
            }
        teleport.Asked();
        return context.Send(NpcProtocol.Teleport(npc.UniqueId, destination));
    }

    /// <returns>1 when the request went out, 0 when that isn't possible now, −1 when it never is.</returns>
    public int AutoPathEnterGate(ZyrEntity gate)
    {
        if (gate != Npc || !TalkShown)
            return 0;
        if (Told is not { Destinations.Count: > 0 } told || !told.Modes.Contains(NpcProtocol.ModeGateDestinations))
            return -1;
        if (teleport.IsPending)
            return 0;
        teleport.Asked();
        Enter(gate);
        return 1;
    }

    TeleportPoint? TeleportPointOf(ZyrEntity npc) => context.Data?.Teleports?.PointOf(npc.RefObjId);

    /// <summary>The ways that are listed, in their order.</summary>
    IEnumerable<Way> Ways(ZyrEntity npc, TeleportPoint from)
    {
        var teleports = context.Data!.Teleports!;
        var isTomb = GateTeleportRules.IsTombGate(RowOf(npc)?.CodeName);
        var row = 0;
        foreach (var link in teleports.From(from.Id))
            if (row < MostWays && teleports.Points.TryGetValue(link.To, out var goal))
                yield return new(link, goal, GateTeleportRules.RowEnabled(isTomb, Told?.TombGateValue ?? 0, ++row, link.Fee));
    }

    void ShowTeleports(TeleportPoint from)
    {
        if (Npc is not { } npc)
            return;
        onSubPage = true;
        Greet(npc);
        var number = 0;
        foreach (var way in Ways(npc, from))
        {
            var place = Name(way.Goal.NameStrId) ?? Name(way.Goal.Region.ToString(CultureInfo.InvariantCulture)) ?? way.Goal.CodeName;
            var line = NpcTalk.TeleportLine(place, NpcTalk.TaxedPrice(way.Link.Fee, CurrentTaxRate, buying: true), ui.TextLookup);
            Write(ref number, new(line, () => Take(npc, way), way.IsOpen ? NpcTalk.OptionColor : GateTeleportRules.DisabledColor));
        }
        End(++number);
        // Whoever clicks his way through the talk hasn't read where it leads, nor the price.
        UiInput.DropTaps(view.Root!.Owner);
    }

    void Take(ZyrEntity npc, Way way)
    {
        if (npc != Npc)
            return;
        var refusal = Refusal(npc);
        Refuse(refusal);
        if (refusal != 0 || !way.IsOpen || teleport.IsPending)
            return;
        teleport.Asked();
        context.Send(NpcProtocol.Teleport(npc.UniqueId, way.Goal.Id));
    }

    /// <summary>Why a fortress doesn't let the player in; 0 when it does.</summary>
    ushort Refusal(ZyrEntity npc) => RowOf(npc)?.FortressGateId is > 0 and var fortress ? Handlers.Ask(GateRefusal, fortress, (ushort)0, "to guard a fortress") : (ushort)0;

    void Refuse(ushort refusal)
    {
        if (refusal == 0)
            return;
        if (ServerMessage != null)
            ServerMessage(NpcMessages, refusal);
        else if (TradeMessages.Message(NpcMessages, refusal, ui.TextLookup) is { } text)
            notice(text);
    }

    /// <summary>The places that a gate leads to by itself. The server chooses among them.</summary>
    void WriteGate(ref int number, ZyrEntity gate, TalkSelection told)
    {
        foreach (var line in DimensionGate.DialogLines(gate.Gate?.Invoke(), ui.TextLookup))
            view.Add(line.Text, line.Color, bold: line.Bold);
        foreach (var destination in told.Destinations)
            view.Add(DimensionGate.DestinationText(++number, destination, Name), NpcTalk.OptionColor, () => Enter(gate), isDestination: true);
    }

    void Enter(ZyrEntity gate)
    {
        Close(tellServer: true);
        context.Send(DimensionGate.Enter(gate.UniqueId, DimensionGate.DestinationIndex));
    }
}
