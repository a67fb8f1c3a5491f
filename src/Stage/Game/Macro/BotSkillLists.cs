using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game.Macro;

/// <summary>The skills that the player has chosen for the bot, and what becomes of them when his character learns or loses some.</summary>
sealed class BotSkillLists : BotPart
{
    readonly MacroConfigStore store;
    readonly Func<MacroConfigType, string, bool> save;
    readonly MacroSkillPruner pruner = new();
    readonly MacroSkillOwnership owned;
    double ownedAt = double.NegativeInfinity;

    public BotSkillLists(BotContext bot, MacroConfigStore store, Func<MacroConfigType, string, bool> save) : base(bot)
    {
        (this.store, this.save) = (store, save);
        Find = id => World.Data?.Skills?.Get(id);
        owned = new(Find);
    }

    public MacroSkillSettings Skills { get; private set; } = new();
    public MacroPartyBuffs Party { get; private set; } = new();
    public Func<uint, SkillInfo?> Find { get; }

    /// <summary>What the character can cast now.</summary>
    public MacroSkillOwnership Owned
    {
        get
        {
            if (ownedAt != Bot.Clock)
            {
                ownedAt = Bot.Clock;
                owned.Set(World.Me?.Skills, World.MainPopup?.WornItemSkills);
            }
            return owned;
        }
    }

    public string NameOf(uint id) => Find(id) is { } skill ? World.Text(skill.NameStrId, skill.CodeName) ?? "?" : "?";

    public void Load()
    {
        Skills.Load(store.Get(MacroConfigType.Skill));
        Party.Load(store.Get(MacroConfigType.PartyBuff));
        pruner.Reset();
    }

    public bool Save() => save(MacroConfigType.Skill, Skills.ToJson()) & save(MacroConfigType.PartyBuff, Party.ToJson());

    /// <summary>Takes out what the character can't cast any more.</summary>
    public void Prune()
    {
        if (!pruner.Due(Now))
            return;
        pruner.Step(Now, Skills, Party, Owned, out var skillsChanged, out var partyChanged);
        if (skillsChanged)
            save(MacroConfigType.Skill, Skills.ToJson());
        if (partyChanged)
            save(MacroConfigType.PartyBuff, Party.ToJson());
    }

    /// <summary>A higher level of a skill takes the place of the lower one.</summary>
    public void OnLearned(Packet packet)
    {
        if (!store.Ready || packet.RemainingRead() <= sizeof(uint) || SkillLearnProtocol.ReadSkillLearned(packet) is not { Success: true } learned
            || Find(learned.Id) is not { } skill || !MacroSkillUpgrade.Upgrades(skill))
            return;
        MacroSkillUpgrade.Apply(Skills, skill, Find);
        MacroSkillUpgrade.Apply(Party, skill, Find);

        // The window may be open with changes that nobody wants to save yet.
        var (savedSkills, savedParty) = (new MacroSkillSettings(), new MacroPartyBuffs());
        savedSkills.Load(store.Get(MacroConfigType.Skill));
        savedParty.Load(store.Get(MacroConfigType.PartyBuff));
        if (MacroSkillUpgrade.Apply(savedSkills, skill, Find))
            save(MacroConfigType.Skill, savedSkills.ToJson());
        if (MacroSkillUpgrade.Apply(savedParty, skill, Find))
            save(MacroConfigType.PartyBuff, savedParty.ToJson());
    }

    public override void LogOut()
    {
        (Skills, Party) = (new(), new());
        pruner.Reset();
    }
}
