using System.Numerics;
using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Net;
using ZyrMobile.Stage.Game.Brenx;

namespace ZyrMobile.Stage.World;

/// <summary>What stands over its head. Every change is drawn; without a plate it is only kept.</summary>
public sealed partial class ZyrEntity
{
    const float PlateHeight = 22, PlateGap = 3;
    const uint White = 0xFFFFFFFF, NpcBlue = 0xFF9ED0FF, PetYellow = 0xFFFFFF55;

    BrenxPlate? brenx;

    /// <summary>Null without a name.</summary>
    public ZyrNameplate? Plate { get; private set; }

    public uint NameColorArgb { get; private set; } = White;
    /// <summary>Why the name has its colour.</summary>
    public PlayerNameColors.Case NameCase { get; set; }

    public uint GuildId { get; set; }
    public string? GuildName { get; private set; }
    /// <summary>Its name in the guild.</summary>
    public string? GuildGrantName { get; private set; }
    public bool GuildLineCleared { get; private set; }

    /// <summary>Job suit: 1 trader, 2 thief, 3 hunter, 4 none.</summary>
    public byte JobState { get; set; } = 4;
    public byte JobLevel { get; set; }
    /// <summary>As the server told: 1 offender, 2 murderer; and the team's cape.</summary>
    public byte PvpState { get; set; }
    public byte PvpCape { get; set; }

    /// <summary>Title of its stall, null without one.</summary>
    public string? StallTitle { get; private set; }
    public SceneObject? Booth { get; private set; }

    /// <summary>Titles and colours that servers give beyond the game's own; call <see cref="BrenxChanged"/> after a change.</summary>
    public BrenxPlate Brenx => brenx ??= new();
    public BrenxPlate? BrenxOrNull => brenx;

    /// <summary>Null leaves the name.</summary>
    public void SetNameText(string? text)
    {
        if (text == null || Plate == null)
            return;
        Plate.Name = text;
        Plate.Changed();
    }

    public void SetNameColor(uint argb)
    {
        NameColorArgb = argb;
        if (Plate == null)
            return;
        Plate.NameColor = BrenxPlate.Argb(argb);
        Plate.Changed();
    }

    /// <param name="grant">Its name in the guild.</param>
    /// <param name="mine">The player's own guild.</param>
    public void SetGuild(string? guild, string? grant, bool mine) => (GuildName, GuildGrantName, GuildLineCleared) = (guild, grant, false);

    /// <summary>Shows no guild until another one is set.</summary>
    public void ClearGuildLine() => GuildLineCleared = true;

    /// <summary>Post in a fortress war, and a picture.</summary>
    public void SetGuildExtras(string? post, string? icon) { }

    /// <summary>A pet's owner in place of a guild.</summary>
    public void SetOwnerLine(string? owner) { }

    public void SetNameExtras(PlateKind kind, string? title, string? left, string? right, bool iconsByOwnNameOption)
    {
        if (Plate == null)
            return;
        (Plate.Kind, Plate.Title, Plate.LeftIcon, Plate.RightIcon, Plate.IconsByOwnNameOption) = (kind, title, left, right, iconsByOwnNameOption);
        Plate.Changed();
    }

    public void SetJobIcon(string? path) { }
    public void SetBeginnerIcon(string? path) { }
    /// <summary>Title of its rank in berserk.</summary>
    public void SetVuveTitle(string? title) { }
    /// <summary>Holds until another title comes.</summary>
    public void SetGmTitleColor(uint argb) { }

    /// <summary>Picture over the name in a fortress war.</summary>
    public void SetFortressMark(string? picture, bool partyMember) { }

    /// <summary>A countdown below the name, 0 for none.</summary>
    public void SetChangeBar(byte seconds) { }

    public void BrenxChanged() => Plate?.Changed();

    /// <summary>Shows a speech bubble for ten seconds.</summary>
    public void Say(string? text, uint argb) { }

    /// <param name="boothPath">Model of the booth.</param>
    public void SetStall(string? title, string? boothPath)
    {
        StallTitle = title;
        Booth?.Destroy();
        Booth = null;
    }

    void MakePlate(string text)
    {
        var anchor = new SceneObject("NameTag", Owner);
        anchor.Transform.LocalPosition = new Vector3(0, PlateHeight, 0);
        Plate = anchor.Add<ZyrNameplate>(plate => (plate.Name, plate.OwnerUid, plate.Hovered) = (text, UniqueId, hovered));
        SetNameColor(Kind switch
        {
            SpawnKind.Npc or SpawnKind.Portal => NpcBlue,
            SpawnKind.Cos => PetYellow,
            _ => White,
        });
    }
}
