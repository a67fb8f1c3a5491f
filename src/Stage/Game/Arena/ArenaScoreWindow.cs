/*
 * Shows the running scores of both teams in a small window that is built once and then only
 * updated. Create returns null when the layout can't be built, so the private constructor gets a
 * finished window each time. ArenaScores places Root and calls Draw whenever it syncs with the
 * state.
 */
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The scores of both teams.</summary>
sealed class ArenaScoreWindow
{
    const string File = "arena_game_score.2dt", Digits = ArenaUi.Guild + "gil_small_count_";
    const int DragonScore = 10, DragonPicture = 11, Between = 12, TigerPicture = 13, TigerScore = 14;
    const float DigitWidth = 12, DigitHeight = 24;

    readonly PcWindow window;
    readonly ArenaDigits dragon, tiger;

    ArenaScoreWindow(PcWindow window)
    {
        this.window = window;
        window.Root.Owner.Name = "Arena score";
        CommunityUi.SetPicture(window.ById.GetValueOrDefault(Between), ArenaUi.Guild + "gil_small_count.ddj");
        CommunityUi.SetPicture(window.ById.GetValueOrDefault(DragonPicture), ArenaUi.Dragon);
        CommunityUi.SetPicture(window.ById.GetValueOrDefault(TigerPicture), ArenaUi.Tiger);
        // The two displays share digit pictures and size and differ in alignment: the dragon's
        // score is aligned right, the tiger's left.
        dragon = new(window.ById.GetValueOrDefault(DragonScore), Digits, DigitWidth, DigitHeight, leftAligned: false, window.Scale);
        tiger = new(window.ById.GetValueOrDefault(TigerScore), Digits, DigitWidth, DigitHeight, leftAligned: true, window.Scale);
    }

    public UiRect Root => window.Root;

    /// <summary>Null when the game has no layout for it.</summary>
    public static ArenaScoreWindow? Create(UiRect parent, Func<string, string?> text, float scale) =>
        ArenaUi.Build(parent, File, text, scale) is { } window ? new(window) : null;

    public void Draw(ArenaState state)
    {
        dragon.Set(state.ScoreDragon);
        tiger.Set(state.ScoreTiger);
        // Hides the window without destroying it. The digits are set before this even while
        // hidden, so they are current when it appears.
        Root.Owner.ActiveSelf = state.ScoreShown;
    }
}
