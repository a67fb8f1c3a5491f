using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// What stands in the window: the main page, and the pages of teleports and features.
public sealed partial class ZyrNpcWindow
{
    const string Gap = "  ", SmallGap = " ";

    readonly List<byte> options = new(32), dataModes = new(8);
    readonly List<Line> lines = [];

    /// <summary>The player went on from the main page.</summary>
    bool onSubPage;

    /// <param name="Run">Null for a line that does nothing.</param>
    readonly record struct Line(string? Text, Action? Run, uint Color = NpcTalk.OptionColor);

    /// <summary>Shows a page of a feature.</summary>
    public void ShowTalk(string text, IEnumerable<(string Label, Action? Run)> options) =>
        ShowPage(text, options.Select(static option => (option.Label, option.Run, option.Run != null ? NpcTalk.OptionColor : NpcTalk.DisabledColor)));

    /// <summary>The same with coloured lines; false when no talk is open.</summary>
    /// <param name="last">What ends the talk there, in place of the usual line.</param>
    public bool ShowPage(string text, IEnumerable<(string Label, Action? Run, uint Argb)> entries, string? last = null)
    {
        if (!TalkShown)
            return false;
        onSubPage = true;
        view.Clear();
        view.Add(text, NpcTalk.SpeechColor);
        view.Add(Gap, NpcTalk.SpeechColor);
        var number = 0;
        foreach (var (label, run, color) in entries)
            if (!string.IsNullOrEmpty(label))
                view.Add(NpcTalk.Numbered(++number, label), color, Guarded(run));
        End(++number, last);
        return true;
    }

    void WriteMain()
    {
        var npc = Npc!;
        onSubPage = false;
        var told = Told is { Modes.Count: > 0 } selected ? selected : null;
        var context = new TalkContext { IsGate = npc.Kind == SpawnKind.Portal, IsNpc = npc.Kind != SpawnKind.Portal && (RowOf(npc) is not { } row || NpcTalkRules.IsKindOfNpc(row.Type)) };
        AskContext(context);
        IReadOnlyList<byte> modes = told?.Modes ?? ModesOfData(npc);
        NpcTalk.DialogOptions(modes, options, context);
        lines.Clear();
        foreach (var option in options)
            AddOption(npc, option, context);
        if (told != null)
            AddEntries(Handlers.Ask(() => TrailingLines?.Invoke(npc, told), null, "to offer more lines"));
        foreach (var provider in menuProviders.ToArray())
            AddEntries(Handlers.Ask(provider, npc, null, "to offer lines of its own"));

        Greet(npc);
        var number = 0;
        WriteTax(npc);
        foreach (var (label, run, color) in Handlers.Ask(() => FortressLines?.Invoke(npc, modes), null, "to offer a fortress") ?? [])
            Write(ref number, new(label, Guarded(run), color));
        if (told is { HasTradeProgress: true, TradeState: 0 } && modes.Contains(NpcProtocol.ModeTradeProgress))
        {
            view.Add(NpcTalk.SafeTradeLine(told.TradeDone, told.TradeAllowed, ui.TextLookup), NpcTalk.NoteColor);
            view.Add(SmallGap, NpcTalk.SpeechColor);
        }
        if (told != null && modes.Contains(NpcProtocol.ModeXmasEventText))
        {
            view.Clear();
            view.Add(ui.Text("UIIT_MSG_XMAS_EVENT_SO-OK", ""), NpcTalk.SpeechColor);
            view.Add(Gap, NpcTalk.SpeechColor);
        }
        foreach (var line in lines)
            Write(ref number, line);
        if (told != null && context.IsGate && modes.Contains(NpcProtocol.ModeGateDestinations))
            WriteGate(ref number, npc, told);
        End(++number);
    }

    /// <summary>What the game's own files know of somebody, of whom the server told nothing.</summary>
    List<byte> ModesOfData(ZyrEntity npc)
    {
        var code = RowOf(npc)?.CodeName ?? "";
        dataModes.Clear();
        if (ShopTabs is { Count: > 0 })
            dataModes.Add(NpcProtocol.ActionShop);
        if (code.Contains("WAREHOUSE") && StorageHandler != null)
            dataModes.Add(NpcProtocol.ActionStorage);
        if ((code.Contains("GUILD") || code.Contains("WAREHOUSE")) && GuildOption != null)
            dataModes.Add(NpcProtocol.ActionGuildStorage);
        if (TeleportPointOf(npc) != null)
            dataModes.AddRange([7, 8]);
        return dataModes;
    }

    void Greet(ZyrEntity npc)
    {
        view.Clear();
        view.Add(context.Data?.Shops?.GreetingOf(RowOf(npc)?.CodeName) ?? "", NpcTalk.SpeechColor);
        view.Add(Gap, NpcTalk.SpeechColor);
    }

    void WriteTax(ZyrEntity npc)
    {
        if (Told is not { HasTax: true, FortressId: not 0 } told || RowOf(npc) is not { FortressCodeName: { Length: > 0 } code } row)
            return;
        var name = row.FortressId == told.FortressId ? Name(row.FortressNameStrId) ?? row.FortressNameStrId : null;
        view.Add(NpcTalk.TaxLine(name ?? code, told.TaxRate, ui.TextLookup), NpcTalk.NoteColor);
        view.Add(SmallGap, NpcTalk.SpeechColor);
    }

    // Each line has its number, also one that shows nothing.
    void Write(ref int number, Line line)
    {
        number++;
        if (NpcTalkRules.LineShows(number, line.Text))
            view.Add(NpcTalk.Numbered(number, line.Text), line.Color, line.Run);
    }

    void End(int number, string? last = null)
    {
        var key = Handlers.Ask(EndKeyOf, OpenNpcModes ?? [], null, "to name the end of a talk");
        view.Add(NpcTalk.Numbered(number, last ?? (ui.Text(key, null) is { Length: > 0 } own ? own : ui.Text(NpcTalk.Key(NpcTalk.End), "End conversation."))), NpcTalk.OptionColor, EndTalk);
        view.ScrollToTop();
    }

    void AddEntries(IEnumerable<(string Label, Action? Run)>? entries)
    {
        try
        {
            foreach (var (label, run) in entries ?? [])
                if (!string.IsNullOrEmpty(label) && run != null)
                    lines.Add(new(label, Guarded(run)));
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] a feature failed to offer its lines", failure);
        }
    }

    static Action? Guarded(Action? run) => run == null ? null : () => Handlers.Run(run, "when a line was chosen");
}
