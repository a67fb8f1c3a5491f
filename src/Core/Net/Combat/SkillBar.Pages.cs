namespace ZyrMobile.Net;

// How many pages and places the bar has.
public static partial class SkillBar
{
    public const int Pages = 4, SlotsOfPage = 10, ExtraIndex = 10;
}
