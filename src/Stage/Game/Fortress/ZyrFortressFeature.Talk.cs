using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// The lines that the people of a fortress offer, and what follows when one is chosen.
public sealed partial class ZyrFortressFeature
{
    /// <summary>Whom the guild has hired, a bit each.</summary>
    byte hired;

    /// <summary>Whether the gate that the player talks to is open.</summary>
    ushort gate;

    /// <summary>What the server told last of the dungeon.</summary>
    FortressAnswer dungeon = new();

    /// <summary>What was asked for last: answers don't say who gives them.</summary>
    FortressRequest asked = new();

    /// <summary>Who is talked to, or was last.</summary>
    internal uint DialogNpc => World.NpcWindow?.Npc?.UniqueId ?? asked.Npc;

    void JoinTalk(ZyrNpcWindow talk)
    {
        (talk.FortressLines, talk.EndKeyOf, talk.GateState, talk.GateRefusal, talk.MyTaxRate) = (OptionsFor, FortressTalk.EndLineKey, state => gate = state, GateRefusal, TaxForMe);
        Listen(() => talk.Hidden += CloseWindows, () =>
        {
            talk.Hidden -= CloseWindows;
            (talk.FortressLines, talk.EndKeyOf, talk.GateState, talk.GateRefusal, talk.MyTaxRate) = (null, null, null, null, null);
        });
    }

    IEnumerable<(string Label, Action? Run, uint Argb)> OptionsFor(ZyrEntity npc, IReadOnlyList<byte> modes)
    {
        if (!modes.Any(FortressNpc.ModeOrder.Contains))
            return [];
        var lines = new List<FortressTalkEntry>();
        FortressTalk.Main(modes, Context(), Lookup, lines);
        return Lines(npc, lines);
    }

    List<(string, Action?, uint)> Lines(ZyrEntity npc, IEnumerable<FortressTalkEntry> entries) =>
        [.. entries.Select(entry => (entry.Text, (Action?)(() => Choose(npc, entry)), entry.Color))];

    void Choose(ZyrEntity npc, FortressTalkEntry line)
    {
        var context = Context();
        var click = FortressClicks.Click(line, npc.UniqueId, context, Data.FortressOfOfficial(World.Data?.GetObject(npc.RefObjId)?.CodeName), Data, dungeon, Marked, SkillName);
        if (click.Request is { } request)
        {
            // Somebody in the dungeon sends the player back to where he came from.
            if (request.Kind == FortressNpc.KindDungeonExit)
                request.Fortress = asked.Fortress != 0 ? asked.Fortress : context.Fortress;
            asked = request;
        }
        switch (click.Action)
        {
            case FortressAction.Send:
                Send(click.Request!);
                break;
            case FortressAction.ShowBuff:
                ShowPage(FortressTalk.BuffPage(Data.Buffs(context.Fortress), SkillName, Lookup));
                break;
            case FortressAction.Ask:
                Boxes?.Confirm(click.BoxText, () => Send(click.Request!));
                break;
            case FortressAction.SmithRepair:
                Repair(npc.UniqueId);
                break;
            case FortressAction.NotOwner:
                World.SystemLine(Text(FortressNpc.NotOwnerKey, "Permission denied."), FortressNpc.MessageColor);
                break;
        }
    }

    void ShowPage(FortressTalkPage page)
    {
        if (World.NpcWindow is { Npc: { } npc } talk)
            talk.ShowPage(page.Text, Lines(npc, page.Entries));
    }

    void ShowDungeon()
    {
        if (Data.Dungeon(FortressHere) is { } here)
            ShowPage(FortressTalk.DungeonPage(here, Data.WorldLimit(here.World), dungeon, Lookup));
    }

    void RewriteTalk() => World.NpcWindow?.RewriteMain();

    void Repair(uint smith)
    {
        makeItem?.Close();
        World.MainPopup?.Open();
        if (ZyrTradeFeature.Current is not { PricesLoaded: true } trade)
            return;
        if (!trade.AskRepairAll(smith, trade.RepairAllCost, () => DialogNpc == smith))
            Say(FortressNpc.NoRepairKey, "No item needs repairing.");
    }

    string? Lookup(string key) => Text(key, "");
}
