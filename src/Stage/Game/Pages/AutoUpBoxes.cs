/*
 * Puts the boxes for automatic stat points, masteries and skills onto the character and skill
 * pages, and sends the requests that follow from them. Tick does the work at intervals: it adds
 * missing boxes, sets their ticks from the AutoUp state, gives that state a picture of the
 * player's situation and sends the request it returns, if any. Clicks only change the state, and
 * the server's answers come back to it through the Reply methods. SetPages has to name the pages
 * before any box can appear.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Boxes on the pages by which the player lets his points be spent by themselves. Servers may leave them out.</summary>
public sealed class AutoUpBoxes(PagesContext context)
{
    const uint White = uint.MaxValue;
    const string SkillQuestion =
        "Auto Skill learns this mastery's skills by itself, in order, in town only. Outside town it waits, and it goes on when you are back in town. Start it?";

    static readonly Vector4 labelColor = new(237 / 255f, 225 / 255f, 166 / 255f, 1);

    readonly AutoUp state = new();
    CharacterPage? character;
    SkillPage? skills;
    PcCheck? strength, intellect, masteryBox, skillBox;
    UiRect[] masteryParts = [];
    /// <summary>
    /// In seconds of Clock.Real; until then Tick returns at once.
    /// </summary>
    double dueAt;

    public Func<bool>? StallWindowOpen { get; set; }

    public void SetPages(CharacterPage? character, SkillPage? skills) => (this.character, this.skills) = (character, skills);

    /// <summary>Once a frame.</summary>
    public void Tick()
    {
        // Without a world, a player or his character data, or during a teleport, the time isn't
        // moved on, so the work is done in the first frame in which all is there.
        if (Clock.Real < dueAt || context is not { World: { Player: { } player, IsTeleporting: false } world, Me: { } me })
            return;
        dueAt = Clock.Real + AutoUp.TimerMs / 1000.0;
        var config = world.ServerConfig;
        if (config is { AutoUpStats: true })
            ShowStats();
        // Called with false too, since the boxes have to be hidden again and the mastery's name
        // shown in their place.
        ShowMasteries(config is { AutoUpMasterySkill: true });

        // The milliseconds are cut to 32 bits and start again from 0 after about 49.7 days, so
        // times from this counter should be compared by their difference.
        var request = state.Tick((uint)(ulong)(Clock.Real * 1000), new()
        {
            StatsOn = config is { AutoUpStats: true },
            MasterySkillOn = config is { AutoUpMasterySkill: true },
            Dead = player.Dead,
            StallOpen = Handlers.Ask(StallWindowOpen, false, "to tell whether a stall is open"),
            InTown = world.Data?.Zones.ZoneAt(world.RegionOf(player.Position, out var at), at.X, at.Z) is { Town: true },
            Me = me,
            Strength = context.Sheet.Stats?.Strength ?? 0,
            Intellect = context.Sheet.Stats?.Intellect ?? 0,
            Tree = context.Tree,
            Levels = context.Levels,
        });
        if (request.Build() is { } packet)
            world.Send(packet);
    }

    // Every answer to a request comes here, whoever sent that.
    public void StatReply(bool ok) => state.StatReply(ok);
    public void MasteryReply(bool ok) => state.MasteryReply(ok);

    /// <summary>
    /// The state needs the present masteries along with the answer; without a character the answer
    /// is dropped.
    /// </summary>
    public void SkillReply(bool ok)
    {
        if (context.Me is { } me)
            state.SkillReply(ok, me.Masteries);
    }

    /// <summary>The player gives back levels of a mastery, or of its skills: they aren't to be bought again at once.</summary>
    public void Stop(uint mastery)
    {
        state.ClickMastery(mastery, on: false);
        state.ClickSkill(mastery, on: false);
    }

    void ShowStats()
    {
        if (character?.Window is not { Root.Owner.Gone: false } window)
            return;
        // One box stands for both, as they are made together. When the page was built anew the old
        // boxes are gone, and new ones are made here.
        if (!strength.Lives())
        {
            // The labels that these stand beside make room for them.
            foreach (var label in (ReadOnlySpan<int>)[16, 17])
                if (window.ById.GetValueOrDefault(label) is { } rect)
                    rect.AnchoredPosition = rect.AnchoredPosition with { X = 5 * window.Scale };
            strength = AddStat(window, "Auto STR #1000", 111, isStrength: true);
            intellect = AddStat(window, "Auto INT #1001", 140, isStrength: false);
        }
        // Set without notice, because Changed would come back as a click of the player and alter
        // the state.
        strength.SetWithoutNotify(state.Chosen == AutoUp.Stat.Strength);
        intellect!.SetWithoutNotify(state.Chosen == AutoUp.Stat.Intellect);
    }

    PcCheck AddStat(PcWindow window, string name, int y, bool isStrength)
    {
        var check = PcLayoutBuilder.AddCheck(window.Root, context.World?.Ui, name, 40, y, window.Scale);
        check.Changed += on => state.ClickStat(isStrength, on);
        return check;
    }

    void ShowMasteries(bool isOn)
    {
        if (skills?.Board is not { Root.Owner.Gone: false } board)
            return;
        if (isOn && !masteryBox.Lives())
        {
            masteryBox = PcLayoutBuilder.AddCheck(board.Root, context.World?.Ui, "Auto Mastery #300", 45, 15, board.Scale);
            skillBox = PcLayoutBuilder.AddCheck(board.Root, context.World?.Ui, "Auto Skill #301", 137, 15, board.Scale);
            masteryParts = [(UiRect)masteryBox.Transform, (UiRect)skillBox.Transform, AddLabel(board, "Auto Mastery", "#302", 64), AddLabel(board, "Auto Skill", "#303", 155)];
            // The mastery is read at the click, not when the box is made: the same box serves
            // whichever mastery the board shows.
            masteryBox.Changed += on => state.ClickMastery(skills.ShownMastery, on);
            skillBox.Changed += ClickSkill;
        }
        foreach (var part in masteryParts)
            part.Owner.ActiveSelf = isOn;
        // The boxes take the place of the mastery's name. Until they were first made there are no
        // parts, and the name is left as it is.
        if (masteryParts.Length > 0)
            board.Find("GDR_SKILLBOARD_MASTERYNAME")?.Owner.ActiveSelf = !isOn;
        if (!isOn)
            return;
        masteryBox!.SetWithoutNotify(state.MasteryOn(skills.ShownMastery));
        skillBox!.SetWithoutNotify(state.SkillOn(skills.ShownMastery));
    }

    static UiRect AddLabel(PcWindow board, string text, string number, int x)
    {
        var rect = PcLayoutBuilder.Place(board.Root, $"{text} label {number}", x, 10, 100, 24, board.Scale);
        PcLayoutBuilder.AddText(rect, text, 0, 0, 100, 24, Alignment.MiddleLeft, labelColor, board.Scale);
        return rect;
    }

    /// <summary>The box stays empty until he agrees.</summary>
    void ClickSkill(bool on)
    {
        // Kept for the answer: the player may look at another mastery by the time he agrees, and
        // his yes belongs to the one he was asked about.
        var mastery = skills?.ShownMastery ?? 0;
        if (state.ClickSkill(mastery, on))
            context.World?.AskSimple(null, [(SkillQuestion, White)], yes => state.Confirm(mastery, yes));
    }
}
