/*
 * Settles for one plate in one frame whether it is near enough to show at all and what of it
 * shows. LateUpdate asks IsNear before it lends a view, then passes the result of LookOf to that
 * view.
 */
using static ZyrMobile.Data.NameplateRules;
using static ZyrMobile.Data.OptionSet;

namespace ZyrMobile.Stage.World;

// Whose names show: by distance, by the player's options, and whenever the pointer is on somebody.
public sealed partial class ZyrNameplates
{
    /// <summary>
    /// Squares are compared, which spares a root; a plate exactly at the range is already too far.
    /// </summary>
    static bool IsNear(ZyrNameplate plate, Vector3 place, Vector3? viewer) => plate.Kind == PlateKind.Item || plate.Hovered ||
        viewer is not { } from || Vector3.DistanceSquared(place, from) < NameplateRules.Range * NameplateRules.Range;

    NameplateView.Look LookOf(ZyrNameplate plate, OptionSet options, bool hasGauges) => new(
        plate.Version,
        Name: plate.Hovered || ShowsName(plate, options),
        Icons: options[GameIndex.OwnName] || !plate.IconsByOwnNameOption,
        Guild: options[GameIndex.GuildName],
        PetGuild: options[GameIndex.MonsterName],
        Bold: plate.OwnerUid != 0 && plate.OwnerUid == SelectedUid,
        MarkLift: (options[GameIndex.GuildName] ? MarkOverGuild : MarkOverName) +
            ((plate.Kind == PlateKind.Me ? options[GameIndex.SelfCondition] : plate.TopMarkPartyMember && options[GameIndex.PartyMemberStatus]) ? MarkOverGauge : 0),
        hasGauges,
        canvas.Scale);

    /// <summary>
    /// A hovered plate never gets here, since LookOf tests that first; so even a structure shows
    /// its name under the pointer. With other names off, the guild option still shows the player's
    /// guild mates.
    /// </summary>
    static bool ShowsName(ZyrNameplate plate, OptionSet options) => plate.Kind switch
    {
        PlateKind.Structure => false,
        PlateKind.Npc => options[GameIndex.NpcName],
        PlateKind.Monster or PlateKind.Cos => options[GameIndex.MonsterName] && !IsOwner(RiddenOwner, plate),
        PlateKind.Me => options[GameIndex.OwnName],
        PlateKind.Player => options[GameIndex.OtherName] || options[GameIndex.GuildName] && IsOwner(SameGuildAsMine, plate),
        _ => true,
    };
}
