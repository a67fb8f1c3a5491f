/*
 * Gathers the pictures of all groups and writes them to the Media archive. Write runs the groups
 * in parallel but the pictures of one group in order, so groups must not share state that changes,
 * and the folder is written to from several threads. All gives the same pictures one after
 * another, under their short paths.
 */
using ZyrMobile.Formats;
using ZyrMobile.Practice.Art;

namespace ZyrMobile.Practice.InterfaceArt;

/// <summary>All pictures of the interface, each under its path in the Media archive.</summary>
public static class InterfacePictures
{
    const int LargestPlain = 64 * 64;

    /// <summary>Each group draws its pictures when they are asked for; paths lack their common ending.</summary>
    static readonly Func<IEnumerable<(string Path, RgbaImage Picture)>>[] Groups =
    [
        Frames.Draw, Grounds.Draw, Buttons.Draw, Fields.Draw, Landscape.Draw, Lettering.Draw, HitCount.Draw, People.Draw, Slots.Draw, SlotMotions.Draw, Equipment.Draw, Hud.Draw, States.Draw, TargetArt.Draw, FigureArt.Draw, Menu.Draw, OptionPictures.Draw, PartyArt.Draw, PetArt.Draw,
        TradeArt.Draw, AlchemyArt.Draw, SkillArt.Draw, QuestArt.Draw, GuildArt.Draw, RingArt.Draw, AcademyArt.Draw, CommunityPictures.Draw, MapArt.Draw, PagesArt.Draw, EventArt.Draw, GuideArt.Draw, PackArt.Draw,
        MallArt.Draw, TitleArt.Draw, CalendarArt.Draw, ChestArt.Draw, GachaArt.Draw, CollectionArt.Draw, BotArt.Draw, MainPopupArt.Draw,
    ];

    public static void Write(PracticeFolder folder) => Parallel.ForEach(Groups, group =>
    {
        // A picture of exactly 64 by 64 still counts as plain.
        foreach (var (path, picture) in group())
            folder.Write("Media", Full(path), picture.Width * picture.Height > LargestPlain ? TextureFiles.AsPng(picture) : TextureFiles.Plain(picture));
    });

    internal static IEnumerable<(string Path, RgbaImage Picture)> All() => Groups.SelectMany(static group => group());

    /// <summary>
    /// So guild\gil_gp becomes interface\guild\gil_gp.ddj, but effect\select_01 becomes
    /// effect\select_01.ddj.
    /// </summary>
    static string Full(string path) => (path.StartsWith("icon", StringComparison.Ordinal) || path.StartsWith("effect", StringComparison.Ordinal) ? "" : @"interface\") + path + ".ddj";
}
