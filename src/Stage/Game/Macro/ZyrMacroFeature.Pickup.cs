/*
 * Decides when the player stops to pick up loot, and what he may take. PickUpItems remembers the
 * monster being fought, reports its death to MacroAutoPickup and lets that take its next step.
 * PickupWorld is the view of the world it works with: it lists drops with distances in metres,
 * answers questions about them and sends the pickup. While a step other than Idle is under way,
 * PickUpItems returns true and the caller has to wait.
 */
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game.Macro;

// Picking up what monsters drop.
public sealed partial class ZyrMacroFeature
{
    readonly MacroAutoPickup pickup = new();
    PickupWorld? pickupWorld;

    /// <summary>The monster that was last fought; its loot is worth waiting for.</summary>
    uint foughtUid;

    /// <summary>True while nothing else may be done.</summary>
    bool PickUpItems()
    {
        // On his way back nothing may keep him from reading the scroll.
        if (!HuntOn || !huntActive.PickUp || !Alive || Mode is BotMode.Standby or BotMode.Teleporting)
        {
            // Starts from nothing after a pause, so a kill from before it is not waited for.
            pickup.Reset();
            foughtUid = 0;
            return false;
        }
        var fighting = Valid(World.Target, selected: true);
        if (fighting)
            foughtUid = World.Target!.UniqueId;
        else if (foughtUid != 0)
        {
            // Only a monster still found and dead counts as killed; one that vanished does not.
            // The id is cleared either way, so a death is reported once.
            if (World.Find(foughtUid) is { Dead: true })
                pickup.Killed(Now);
            foughtUid = 0;
        }
        // During a fight no new pickup may start, but Update still runs so that one under way can
        // go on.
        return pickup.Update(pickupWorld ??= new(this), mayStart: !fighting, huntActive.RangeMetres, Now) != MacroPickupStep.Idle;
    }

    sealed class PickupWorld : IMacroPickupWorld
    {
        const int MostExamined = 4096;
        const string GoldCode = "ITEM_ETC_GOLD_";

        readonly ZyrMacroFeature bot;
        readonly Func<uint, bool> inMyParty;

        public PickupWorld(ZyrMacroFeature bot) => (this.bot, inMyParty) = (bot, jid => bot.World.IsPartyMemberJid(jid));

        WorldServices World => bot.World;

        /// <summary>
        /// The later of the two refusals, as a time: at 100, with refusals 3 and 8 seconds ago, it
        /// gives 97.
        /// </summary>
        public float RefusedAt => bot.Now - Math.Min(World.SinceActionRefused, World.SinceMoveRefused);
        public bool PickingUp => World.Player is { Gone: false, Picking: true };
        public bool Guarded => World.ActionGuarded;
        /// <summary>
        /// Without an inventory this is false, not true.
        /// </summary>
        public bool BagFull => World.Inventory is { FirstFreeBagSlot: null };
        public bool OnGround(uint uid) => World.Find(uid) is { Gone: false, Kind: SpawnKind.Item };
        public bool Send(uint uid) => World.TrySend(CombatProtocol.Pickup(uid));
        public void Line(string text) => bot.Line(text, ErrorColour);

        /// <summary>
        /// A missing player or drop counts as blocked too.
        /// </summary>
        public bool Blocked(uint uid) =>
            World.Player is not { Gone: false } me || World.Find(uid) is not { Gone: false } drop || !bot.Reach(me.Position, drop.Position);

        public void Items(List<MacroPickupItem> into)
        {
            var (everybody, me, centre) = (World.Entities, World.Player!.Position, bot.Centre);
            for (int i = 0, examined = 0; i < everybody.Count && examined < MostExamined; i++)
            {
                if (everybody[i] is not { Gone: false, Kind: SpawnKind.Item } drop)
                    continue;
                // Counts items only, so a crowd of monsters and players does not use up the limit.
                examined++;
                // Left out altogether, while a drop that others own is listed with its verdict.
                if (drop.OwnerJid == ActionProtocol.OwnerLocked || drop.Owner.Get<ZyrDropItem>() is { HiddenByDropper: true })
                    continue;
                var verdict = ActionProtocol.Pickup(drop.OwnerJid, World.Me?.AccountJid ?? 0, World.InParty, inMyParty, pickingUp: false);
                into.Add(new(drop.UniqueId, Vector3.Distance(drop.Position, me) / MacroHunt.UnitsPerMetre, Vector3.Distance(drop.Position, centre) / MacroHunt.UnitsPerMetre,
                    verdict == PickupVerdict.Pick, World.Data?.GetObject(drop.RefObjId)?.CodeName.StartsWith(GoldCode, StringComparison.Ordinal) == true,
                    World.ItemClaimedByPet(drop.UniqueId)));
            }
        }
    }
}
