/*
 * Lets the player pick one of the offered arena rules and, once he confirms, sends the
 * registration. Show stores the offer and forgets the last choice, a tap on a row goes to Pick,
 * and the OK button goes to Ask, which sends only after a yes. The answer reads the kind and the
 * members when it arrives, not when the question was asked. An open question is therefore closed
 * before these fields or the picked rule change.
 */
using ZyrMobile.Formats;
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Registers the player, or his guild, for a fight in the arena by the rule that he chooses.</summary>
sealed class ArenaRuleWindow(WindowContext context) : GameWindow(context)
{
    const string File = "arena_rule_select.2dt";

    // Bar and name come again in each row.
    const int Rows = 7, FirstRow = 10, RowBar = 27, RowName = 29;
    const int ScrollBar = 6, OkButton = 8, CancelButton = 9, DescriptionList = 30;

    /// <summary>
    /// It hangs on the context's root and not on this window, so Closed and Dispose have to close
    /// it themselves.
    /// </summary>
    readonly ZyrSimpleQuestionBox question = new(context.Root, context.Layouts, context.Text, context.Scale);
    /// <summary>
    /// Filled by Built; a row that the layout lacks stays null.
    /// </summary>
    readonly UiRect?[] rows = new UiRect?[Rows];
    /// <summary>
    /// Row i shows the rule at index i.
    /// </summary>
    List<ArenaRule> rules = [];
    ArenaRule? picked;
    PcTextList? description;
    byte kind;

    /// <summary>Who fights for the guild; null for the player himself.</summary>
    IReadOnlyList<uint>? members;

    /// <param name="offered">The rules' bits.</param>
    /// <param name="arena">Which kind of fight.</param>
    public void Show(byte offered, byte arena, IReadOnlyList<uint>? guildMembers = null)
    {
        // This comes before the fields change: a late yes to the old question would otherwise send
        // the old rule with the new kind and members.
        question.Close();
        (rules, kind, members, picked) = ([.. ArenaRule.Of(offered)], arena, guildMembers, null);
        Open();
        description?.Clear();
    }

    public override void Dispose()
    {
        question.Close();
        base.Dispose();
    }

    /// <summary>It stays where the player puts it.</summary>
    protected override WindowFit? Centred => null;

    protected override PcWindow Build() => CommunityUi.Build(Context, File, null, "Arena Registration");

    protected override void Built(PcWindow window)
    {
        window.Root.Owner.Name = "Arena Registration";
        PcWindowPlace.Centre(window.Root);
        description = window.GetById<PcTextList>(DescriptionList);
        window.ButtonById(OkButton)?.Clicked += Ask;
        window.ButtonById(CancelButton)?.Clicked += Close;
        for (var i = 0; i < Rows; i++)
        {
            // A lambda captures the variable and not its value. Without this copy all rows would
            // share i and pass 7, its value after the loop.
            var row = i;
            rows[i] = window.ById.GetValueOrDefault(FirstRow + i);
            if (rows[i] is { } place)
                PageKit.Tap(place, () => Pick(row));
        }
    }

    protected override void Closed() => question.Close();

    protected override void Redraw(PcWindow window)
    {
        // Goes through all seven rows and not just the offered rules, so that rows left over from
        // a longer offer lose their name and their selected bar.
        for (var i = 0; i < Rows; i++)
        {
            var rule = i < rules.Count ? rules[i] : null;
            CommunityUi.Bar(CommunityUi.Child(rows[i], RowBar), rule != null && rule == picked ? CommunityUi.BarSelected : CommunityUi.BarNormal, Context.Scale);
            PageKit.Set(CommunityUi.Label(CommunityUi.Child(rows[i], RowName), Alignment.MiddleLeft), rule == null ? "" : Context.Text(rule.NameKey));
        }
        // Up to 7 rules give the range 0 to 0; 9 rules would give 0 to 2.
        window.ScrollById(ScrollBar)?.SetRange(0, Math.Max(0, rules.Count - Rows), 1, keepValue: false);
    }

    // A question about another rule no longer holds.
    void Pick(int row)
    {
        // Empty rows can be tapped too: with 3 rules, rows 3 to 6 end here and the earlier choice
        // stays.
        if (row >= rules.Count)
            return;
        question.Close();
        picked = rules[row];
        description?.SetText(Context.Text(picked.DescriptionKey), description.DefaultColor);
        description?.ScrollTo(0);
        Changed();
    }

    void Ask()
    {
        // Without a picked rule the OK button does nothing. The local copy also ties the answer to
        // the rule named in the question.
        if (picked is not { } rule)
            return;
        var arena = ArenaMessages.ArenaNameKey(kind) is { } key ? Context.Text(key) : "";
        question.AskColored(Context.Say("UIIT_STT_CONFIRM_BOX", "Confirmation window"),
            GameTextFormat.Fill(Context.Say("UIIT_MSG_ARENA_JOIN_WINDOW_CONFIRMATION", "Do you want to enter [%s-%s]?"), [arena, Context.Text(rule.NameKey)]), 0, yes =>
            {
                // Without members the player registers himself, and the kind goes along; with them
                // the guild's message carries the rule and the members only. The window stays open
                // when Send returns false, so the player can try again.
                if (yes && Context.Send(members == null ? NpcTravelProtocol.ArenaJoin(kind, rule.Id) : NpcTravelProtocol.ArenaJoinGuild(rule.Id, members)))
                    Close();
            });
    }
}
