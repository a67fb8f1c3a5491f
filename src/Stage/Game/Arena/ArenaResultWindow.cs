/*
 * Shows how an arena fight ended: the outcome picture, both teams' scores and the two rewards, all
 * read from a shared ArenaState. Build makes the window from its layout, Built sets the pictures
 * that stay the same and makes the two digit displays, and Redraw writes whatever depends on the
 * state. Redraw uses the digit displays without a null check, so Built must have run before it.
 */
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Who won a fight in the arena, and what the player got for it.</summary>
/// <param name="closed">The player has read it.</param>
sealed class ArenaResultWindow(WindowContext context, ArenaState state, Action closed) : GameWindow(context)
{
    const string File = "arena_game_result.2dt", Digits = ArenaUi.Guild + "gil_count_";
    const string CoinsKey = "UIIT_MSG_ARENA_RESULT_WINDOW_HONORMEDAL", ExpKey = "UIIT_MSG_ARENA_RESULT_WINDOW_SKILLPOINT";
    const int DragonPicture = 10, TigerPicture = 15, Outcome = 20, CoinsLine = 21, ExpLine = 22, DragonScore = 40, TigerScore = 50, Between = 60;
    const float DigitWidth = 21, DigitHeight = 31;

    ArenaDigits? dragon, tiger;

    protected override long Revision => state.Version;

    /// <summary>
    /// The window doesn't close itself: the callback from ZyrArenaFeature calls CloseResult on the
    /// state and then Sync, which disposes of the window once no result exists.
    /// </summary>
    public override void CloseByPlayer() => closed();

    protected override PcWindow Build() => CommunityUi.Build(Context, File, null, "Battle Arena Result");

    protected override void Built(PcWindow window)
    {
        window.Root.Owner.Name = "Arena result";
        CommunityUi.SetPicture(window.ById.GetValueOrDefault(DragonPicture), ArenaUi.Guild + "gil_arena_dragon_team.ddj");
        CommunityUi.SetPicture(window.ById.GetValueOrDefault(TigerPicture), ArenaUi.Guild + "gil_arena_tiger_team.ddj");
        CommunityUi.SetPicture(window.ById.GetValueOrDefault(Between), ArenaUi.Guild + "gil_count.ddj");
        dragon = new(window.ById.GetValueOrDefault(DragonScore), Digits, DigitWidth, DigitHeight, leftAligned: false, window.Scale);
        tiger = new(window.ById.GetValueOrDefault(TigerScore), Digits, DigitWidth, DigitHeight, leftAligned: true, window.Scale);
    }

    protected override void Redraw(PcWindow window)
    {
        // The switch binds tighter than the plus, so the folder is put before whichever name is
        // chosen. A value that is neither a win nor a loss shows the draw picture.
        CommunityUi.SetPicture(window.ById.GetValueOrDefault(Outcome), ArenaUi.Guild + state.ResultPicture switch
        {
            ArenaState.ResultWin => "gil_win.ddj",
            ArenaState.ResultLose => "gil_lose.ddj",
            _ => "gil_draw.ddj",
        });
        dragon!.Set(state.ResultDragon);
        tiger!.Set(state.ResultTiger);
        Write(CoinsLine, CoinsKey, "Arena Coin : %d", state.Coins);
        Write(ExpLine, ExpKey, "Skill exp : %d", state.SkillExp);

        // A line that the layout lacks gives null instead of a failure here. The value takes the
        // place of %d: 5 coins with the fallback text read "Arena Coin : 5".
        void Write(int line, string key, string fallback, uint value) =>
            PageKit.Set(window.ById.GetValueOrDefault(line)?.Owner.GetBelow<PcText>(inactiveToo: true), GameTextFormat.Fill(Context.Say(key, fallback), [value]));
    }
}
