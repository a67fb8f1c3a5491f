/*
 * Decides which gauge window stands over a body and how full its bars are. On attaching it hands
 * Resolve to ZyrNameplates; a call gathers the player's options and the world's state into
 * QuickStateFacts, lets QuickStateRules choose a window, then reads the fills from a party member,
 * the player's own vitals, a pet or the body. Nothing is kept between calls, so a changed option
 * shows at the next one.
 */
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.World;
using static ZyrMobile.Data.OptionSet;

namespace ZyrMobile.Stage.Game;

/// <summary>Tells who has gauges over his head, as the player chose it, and how full they are.</summary>
public sealed class ZyrQuickStateFeature(Func<ZyrCosFeature?> pets) : WorldFeature
{
    public QuickStateBar Resolve(uint uid, PlateKind kind)
    {
        var type = kind switch
        {
            PlateKind.Me or PlateKind.Player => QuickStateClass.User,
            PlateKind.Monster => QuickStateClass.Monster,
            PlateKind.Cos => QuickStateClass.Cos,
            _ => QuickStateClass.Other,
        };
        if (uid == 0 || type == QuickStateClass.Other || World.ScriptMode || World.InterfaceHidden)
            return default;
        var options = ZyrOptions.Current;
        // Zero without a body of one's own. It can't be mistaken for a match below, since a uid of
        // 0 has already returned.
        var myUid = World.Me?.UniqueId ?? 0;
        var facts = new QuickStateFacts
        {
            SelfOption = options[GameIndex.SelfCondition], CosOption = options[GameIndex.CosCondition],
            PartyOption = options[GameIndex.PartyMemberStatus], MonsterOption = options[GameIndex.MonsterCondition],
            Class = type, IsMe = kind == PlateKind.Me || uid == myUid, Selected = uid == ZyrNameplates.SelectedUid,
        };
        // Stays null for oneself, and that null later sends a Full window to the player's own
        // vitals.
        PartyMember? member = null;
        if (facts is { Class: QuickStateClass.User, IsMe: false, PartyOption: true })
        {
            member = Member(World.Find(uid)?.Name);
            facts = facts with { InMyParty = member != null };
        }
        CosInfo? pet = null;
        // The pet is looked up only while its option is on. One that is found counts as the
        // player's own; otherwise pet stays null and a Half window reads the body's health.
        if (facts is { Class: QuickStateClass.Cos, CosOption: true } && (pet = pets()?.Find(uid)) != null)
        {
            if (pet.Ref is not { } row)
                return default;
            // The rule is given the player's own uid, and only getting the same uid back, with his
            // object still there, counts as the owner being here.
            var isOwnerHere = myUid != 0 && QuickStateRules.SpawnOwnerUid(row.Type, myUid) == myUid && World.Player is { Gone: false };
            facts = facts with { CosIsMine = true, CosTypeId = row.Type, CosOwnerFound = isOwnerHere, CosOwnerRides = isOwnerHere && pets()?.Riding == true };
        }

        var window = QuickStateRules.Decide(facts);
        float hp = 0, mp = 0;
        // The guarded arms must stand before the plain ones of the same window. Any other window
        // leaves both fills at 0 and unknown.
        var isKnown = window switch
        {
            QuickStateWindow.Full when member != null => QuickStateRules.PartyFills(member.Hp, member.HpMax, member.Mp, member.MpMax, out hp, out mp),
            QuickStateWindow.Full => MyFills(out hp, out mp),
            QuickStateWindow.Half when pet != null => QuickStateRules.CosFill(PetHp(pet), pet.Ref!.MaxHp, out hp),
            QuickStateWindow.Half => World.Find(uid) is { } body && QuickStateRules.MonsterFill(body.Hp, body.MaxHp, out hp),
            _ => false,
        };
        return new(window, isKnown, hp, mp);
    }

    protected override void Attached()
    {
        QuickStateSource source = Resolve;
        Listen(() => (ZyrNameplates.QuickState, ZyrNameplates.QuickStateLayouts) = (source, World.Ui), () =>
        {
            // Clears the slots only while they still hold this feature's delegate, so one that
            // registered in the meantime keeps its own.
            if (ZyrNameplates.QuickState == source)
                (ZyrNameplates.QuickState, ZyrNameplates.QuickStateLayouts) = (null, null);
        });
    }

    // Players are told apart by the exact name that stands over them.
    PartyMember? Member(string? name) => World.Models.Party.FindByName(name) is { } member && member.Name == name ? member : null;

    // The pet's own news tells what it came with; blows and healing are told of its body.
    uint PetHp(CosInfo pet) => World.Find(pet.UniqueId) is { ServerHpAt: >= 0 } body ? body.Hp : pet.Hp;

    bool MyFills(out float hp, out float mp)
    {
        World.MyVitals(out var myHp, out var myMaxHp, out var myMp, out var myMaxMp);
        return QuickStateRules.SelfFills(myHp, myMaxHp, myMp, myMaxMp, out hp, out mp);
    }
}
