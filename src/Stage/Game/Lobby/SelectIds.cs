/*
 * Constants that the lobby's classes pass to SelectControls to look up, fade, set or show a
 * control, as SelectRaces does with its two cards; a changed number makes such calls address
 * another control.
 */
namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>Controls of the characters' screen, by their numbers in its layout.</summary>
static class SelectIds
{
    public const int OverviewTitle = 3, RegionTitle = 4, ChinaCard = 9, EuropeCard = 11;
    public const int CreateButton = 12, BackButton = 13, StartButton = 14, DeleteButton = 15, OverviewButton = 16, CancelRegionButton = 17;
    public const int InfoCard = 18, Dim = 19, Warning = 20, Cover = 21, RestoreButton = 25, RemainBox = 26;
    public const int LoadingChina = 22, LoadingFrame = 23, LoadingGauge = 24, LoadingText = 27, LoadingEurope = 28;
    public const int Messages = 500, MergedMark = 501, MergedNotice = 900, RenameBox = 920, DuplicateBox = 940;
}
