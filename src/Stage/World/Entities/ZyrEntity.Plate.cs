using ZyrMobile.Stage.Game;
using ZyrMobile.Stage.Game.Brenx;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.World;

/// <summary>What stands over its head. Every change is drawn; without a plate it is only kept.</summary>
public sealed partial class ZyrEntity
{
    const float PlateHeight = 22, PlateGap = 3;
    const uint White = NameplateRules.White;
    const byte NoJobSuit = 4;

    BrenxPlate? brenx;
    string nameText = "";
    (PlateKind Kind, string? Title, string? Left, string? Right, bool ByOwnName) extras;
    (string? Line, uint Color) second = (null, White);
    (string? Post, string? Icon) guildExtras;
    (string? Picture, bool PartyMember) fortressMark;
    uint? gmTitleColor;
    (string? Name, string? Second) mask;

    /// <summary>Null without a name.</summary>
    public ZyrNameplate? Plate { get; private set; }

    public uint NameColorArgb { get; private set; } = White;

    /// <summary>Why the name has its colour.</summary>
    public PlayerNameColors.Case NameCase
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            if (BrenxPlate.NameColorRule != null)
                Compose();
        }
    }

    public uint GuildId { get; set; }
    public string? GuildName { get; private set; }
    /// <summary>Its name in the guild.</summary>
    public string? GuildGrantName { get; private set; }
    public bool GuildLineCleared { get; private set; }

    /// <summary>Job suit: 1 trader, 2 thief, 3 hunter, 4 none.</summary>
    public byte JobState
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Compose();
        }
    } = NoJobSuit;

    public byte JobLevel { get; set; }
    /// <summary>As the server told: 1 offender, 2 murderer; and the team's cape.</summary>
    public byte PvpState { get; set; }
    public byte PvpCape { get; set; }

    /// <summary>Titles and colours that servers give beyond the game's own; call <see cref="BrenxChanged"/> after a change.</summary>
    public BrenxPlate Brenx => brenx ??= new();
    public BrenxPlate? BrenxOrNull => brenx;

    /// <summary>Where names are hidden, this stands in place of its own, and no title.</summary>
    /// <param name="name">Null shows it again.</param>
    /// <param name="second">In place of a pet's owner; null leaves the line.</param>
    public void SetMask(string? name, string? second = null)
    {
        if (mask == (name, second))
            return;
        mask = (name, second);
        Compose();
    }

    /// <summary>Null leaves the name.</summary>
    public void SetNameText(string? text)
    {
        if (text == null || text == nameText)
            return;
        nameText = text;
        Compose();
    }

    public void SetNameColor(uint argb)
    {
        if (NameColorArgb == argb)
            return;
        NameColorArgb = argb;
        Compose();
    }

    /// <param name="grant">Its name in the guild.</param>
    /// <param name="mine">The player's own guild.</param>
    public void SetGuild(string? guild, string? grant, bool mine)
    {
        (GuildName, GuildGrantName, GuildLineCleared) = (string.IsNullOrEmpty(guild) ? null : guild, grant, false);
        SetSecondLine(GuildLineRules.Text(GuildName, grant, guildExtras.Post), ZyrGuildFeature.TagColor(this, mine));
    }

    /// <summary>Shows no guild until another one is set.</summary>
    public void ClearGuildLine()
    {
        (GuildName, GuildGrantName, GuildLineCleared) = (null, null, true);
        SetSecondLine(null, second.Color);
    }

    /// <summary>Post in a fortress war, and a picture.</summary>
    public void SetGuildExtras(string? post, string? icon)
    {
        if (string.IsNullOrEmpty(post))
            post = null;
        if (guildExtras == (post, icon))
            return;
        guildExtras = (post, icon);
        if (GuildName != null && !GuildLineCleared)
            second.Line = GuildLineRules.Text(GuildName, GuildGrantName, post);
        Compose();
    }

    /// <summary>A pet's owner in place of a guild.</summary>
    public void SetOwnerLine(string? owner) => SetSecondLine(string.IsNullOrEmpty(owner) ? null : owner, White);

    public void SetNameExtras(PlateKind kind, string? title, string? left, string? right, bool iconsByOwnNameOption)
    {
        var wanted = (kind, title, left, right, iconsByOwnNameOption);
        if (extras == wanted)
            return;
        if (title != extras.Title)
            gmTitleColor = null;
        extras = wanted;
        Compose();
    }

    public void SetJobIcon(string? path) => SetNameExtras(extras.Kind, extras.Title, extras.Left, path, extras.ByOwnName);
    public void SetBeginnerIcon(string? path) => SetNameExtras(extras.Kind, extras.Title, path, extras.Right, extras.ByOwnName);
    /// <summary>Title of its rank in berserk.</summary>
    public void SetVuveTitle(string? title) => SetNameExtras(extras.Kind, title, extras.Left, extras.Right, extras.ByOwnName);

    /// <summary>Holds until another title comes.</summary>
    public void SetGmTitleColor(uint argb)
    {
        gmTitleColor = argb;
        Compose();
    }

    /// <summary>Picture over the name in a fortress war.</summary>
    public void SetFortressMark(string? picture, bool partyMember)
    {
        if (fortressMark == (picture, partyMember))
            return;
        fortressMark = (picture, partyMember);
        Compose();
    }

    /// <summary>A countdown below the name, 0 for none.</summary>
    public void SetChangeBar(byte seconds)
    {
        if (Plate != null)
            (Plate.BarSeconds, Plate.BarStart) = (seconds, Clock.UnscaledTime);
    }

    public void BrenxChanged() => Compose();

    void MakePlate(string text)
    {
        var anchor = new SceneObject("NameTag", Owner);
        anchor.Transform.LocalPosition = new Vector3(0, PlateHeight, 0);
        nameText = text;
        NameColorArgb = NameplateRules.UsualColor(Kind);
        Plate = anchor.Add<ZyrNameplate>(plate => (plate.Name, plate.OwnerUid, plate.Hovered) = (text, UniqueId, hovered));
        Compose();
    }

    void SetSecondLine(string? line, uint color)
    {
        if (second == (line, color))
            return;
        second = (line, color);
        Compose();
    }

    /// <summary>Writes everything into the plate.</summary>
    void Compose()
    {
        if (Plate is not { } plate)
            return;
        var inJob = extras.Kind is PlateKind.Me or PlateKind.Player && JobState != NoJobSuit;
        plate.Kind = extras.Kind;
        plate.Name = mask.Name ?? NameColorProtocol.Tagged(brenx?.Tag, nameText);
        var color = ZyrUi.Argb(NameColorArgb);
        plate.NameColor = BrenxPlate.NameColorRule?.Invoke(this, color) ?? color;
        if (mask.Name != null)
            plate.Title = null;
        else if (brenx is { HasTitle: true } given)
            (plate.Title, plate.TitleColor) = (inJob ? null : given.Title, given.TitleColor);
        else
            (plate.Title, plate.TitleColor) = (extras.Title, gmTitleColor is { } argb ? ZyrUi.Argb(argb) : null);
        ComposeIcons(plate, inJob);

        var hidesGuild = inJob && !BrenxPlate.GuildInJob || brenx is { GuildHidden: true };
        (plate.Guild, plate.GuildRightIcon) = hidesGuild ? (null, null) : (mask.Second ?? second.Line, guildExtras.Icon);
        plate.GuildColor = brenx?.GuildColor ?? ZyrUi.Argb(second.Color);
        (plate.Stall, plate.StallColor) = (StallTitle == null ? null : $"[{StallTitle}]", brenx?.StallColor);
        (plate.Speech, plate.SpeechColor) = (speech.Text, ZyrUi.Argb(speech.Color));
        plate.Changed();
    }

    void ComposeIcons(ZyrNameplate plate, bool inJob)
    {
        var (left, right) = (brenx?.FirstIcon ?? extras.Left, extras.Right);
        if (!inJob && brenx?.SecondIcon is { } given)
            right = given;
        else if (inJob && BrenxPlate.JobIconLeft && right != null)
            (left, right) = (right, null);
        (plate.LeftIcon, plate.RightIcon, plate.IconsByOwnNameOption) = (left, right, extras.ByOwnName);
        (plate.TopMark, plate.TopMarkPartyMember) = fortressMark;
    }
}
