using static ZyrMobile.Data.NameplateRules;

namespace ZyrMobile.Stage.World;

// What stands where on a plate: the title before the name, pictures on both sides, the guild above, and over that a stall's title or what is said.
sealed partial class NameplateView
{
    void LayOut(ZyrNameplate plate, in Look look)
    {
        var named = plate.Name.Length > 0;
        var nameShown = named && look.Name;
        name.Bold = look.Bold;
        var width = Write(name, nameShown ? plate.Name : null, plate.NameColor, 0, 0);
        if (named && !nameShown)
        {
            // Title and icons keep their places beside a name that the options hide.
            name.Text = plate.Name;
            width = MathF.Ceiling(name.PreferredWidth);
        }
        var titleWidth = Write(ref title, "Title", named ? plate.Title : null, plate.TitleColor ?? TitleYellow, 0, 0);
        var (nameAt, titleRoom) = (0f, 0f);
        if (titleWidth > 0)
        {
            // Title and name stand side by side, their middle over the head.
            var left = -(width + titleWidth + TitleGap) / 2;
            Place(title!.Rect, left + titleWidth / 2, 0);
            nameAt = MathF.Round(left + titleWidth + TitleGap + width / 2);
            titleRoom = titleWidth / 2 + TitleGap;
            Place(name.Rect, nameAt, 0);
        }

        box.Owner.ActiveSelf = nameShown;
        underline.Owner.ActiveSelf = nameShown && plate.Hovered;
        if (nameShown)
        {
            Place(box, nameAt, 0);
            box.SizeDelta = new(width + BoxPadding, LineHeight);
            Place(underline, nameAt, 0);
            underline.SizeDelta = new(width, 1);
            underlinePicture.Color = plate.NameColor;
        }
        var icons = named && look.Icons;
        Draw(ref leftIcon, "Left icon", icons ? plate.LeftIcon : null, -width / 2 - Gap - titleRoom - LeftIconGap - IconSize, 0, IconSize);
        Draw(ref rightIcon, "Right icon", icons ? plate.RightIcon : null, nameAt + width / 2 + RightIconGap, 0, IconSize);

        var guildShown = plate.Kind == PlateKind.Cos ? look is { Name: true, PetGuild: true } : look.Guild || !plate.GuildByOption;
        var guildWidth = Write(ref guild, "Guild", guildShown ? plate.Guild : null, plate.GuildColor, 0, GuildLine);
        hasSecondLine = guildWidth > 0;
        Draw(ref guildIcon, "Fortress icon", hasSecondLine ? plate.GuildRightIcon : null, guildWidth / 2 + GuildIconGap, GuildLine, IconSize);

        var upper = UpperGap + (hasSecondLine ? GuildLine : 0) + (look.Gauges ? GaugeGap : 0);
        Write(ref stall, "Stall", plate.Stall, plate.StallColor ?? ZyrEntity.StallSignColor, 0, upper);
        Write(ref speech, "Speech", string.IsNullOrEmpty(plate.Stall) ? plate.Speech : null, plate.SpeechColor, 0, upper);
        Draw(ref topMark, "Fortress mark", plate.TopMark, -MarkSize / 2, look.MarkLift * Zoom + MarkGap - MarkSize, MarkSize);
    }
}
