using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game.Macro;

/// <summary>Picks up what monsters drop.</summary>
sealed class BotLoot : BotPart
{
    readonly BotTargets targets;
    readonly MacroAutoPickup pickup = new();
    readonly PickupWorld sight;

    /// <summary>The monster that was last fought; its loot is worth waiting for.</summary>
    uint fought;

    public BotLoot(BotContext bot, BotLines lines, BotTargets targets, BotWalks walks) : base(bot) =>
        (this.targets, sight) = (targets, new(bot, lines, walks));

    /// <param name="mayPick">On his way back nothing may keep him from reading the scroll.</param>
    /// <returns>True while nothing else may be done.</returns>
    public bool Step(bool mayPick)
    {
        if (!mayPick || !Bot.HuntOn || !Bot.Hunt.PickUp)
        {
            pickup.Reset();
            fought = 0;
            return false;
        }
        var fighting = targets.IsValid(World.Target, selected: true);
        if (fighting)
            fought = World.Target!.UniqueId;
        else if (fought != 0)
        {
            var prey = World.Find(fought);
            if (prey is { Dead: true } or { LifeDead: true })
                pickup.Killed(Now);
            // It falls a moment after the server has called it dead, and only then does its loot show.
            if (prey is not { Dead: false, Hp: 0 })
                fought = 0;
        }
        return pickup.Update(sight, mayStart: !fighting, Bot.Hunt.RangeMetres, Now) != MacroPickupStep.Idle;
    }

    sealed class PickupWorld : IMacroPickupWorld
    {
        const int MostExamined = 4096;
        const string GoldCode = "ITEM_ETC_GOLD_";

        readonly BotContext bot;
        readonly BotLines lines;
        readonly BotWalks walks;
        readonly Func<uint, bool> inMyParty;

        public PickupWorld(BotContext bot, BotLines lines, BotWalks walks) =>
            (this.bot, this.lines, this.walks, inMyParty) = (bot, lines, walks, jid => World.IsPartyMemberJid(jid));

        WorldServices World => bot.World;

        public float RefusedAt => bot.Now - Math.Min(World.SinceActionRefused, World.SinceMoveRefused);
        public bool PickingUp => World.Player is { Gone: false, Picking: true };
        public bool Guarded => World.ActionGuarded;
        public bool BagFull => World.Inventory is { FirstFreeBagSlot: null };
        public bool OnGround(uint uid) => World.Find(uid) is { Gone: false, Kind: SpawnKind.Item };
        public bool Send(uint uid) => World.TrySend(CombatProtocol.Pickup(uid));
        public void Line(string text) => lines.Error(text);

        public bool Blocked(uint uid) =>
            World.Player is not { Gone: false } me || World.Find(uid) is not { Gone: false } drop || !walks.CanReach(me.Position, drop.Position);

        public void Items(List<MacroPickupItem> into)
        {
            var (everybody, me, centre) = (World.Entities, World.Player!.Position, walks.Centre);
            for (int i = 0, examined = 0; i < everybody.Count && examined < MostExamined; i++)
            {
                if (everybody[i] is not { Gone: false, Kind: SpawnKind.Item } drop)
                    continue;
                examined++;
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
