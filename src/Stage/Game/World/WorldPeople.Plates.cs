using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// What they are called, and what stands over their heads.
public sealed partial class WorldPeople
{
    public static bool IsBeginner(byte markFlags) => (markFlags & 1) != 0;

    /// <summary>What his rage level makes of somebody; nothing in a job suit.</summary>
    public string? RageTitle(byte level, uint refObjId, byte jobState) =>
        jobState == JobSuitRules.None ? data.VuveTitle(level, data.GetObject(refObjId)) : null;

    /// <summary>Shows a pet's new name.</summary>
    public void RenamePet(uint uid, string name)
    {
        if (Find(uid) is not { Kind: SpawnKind.Cos } pet || JobSuitRules.CosRenamed(name, pet.JobState, Text) is not { } shown)
            return;
        pet.Rename(shown);
        if (data.GetObject(pet.RefObjId) is { } row && JobSuitRules.CosTag(name, row.Type) is { } tag)
            pet.SetNameText(tag);
        PetRenamed?.Invoke(pet);
    }

    public event Action<ZyrEntity>? PetRenamed;

    /// <summary>A pet as its owner, or its kind, is called.</summary>
    public string PetName(SpawnedObject record) =>
        JobSuitRules.CosName(record.Name, record.OwnerJobState, TypeOf(record), record.Ref?.NameStrId, Text, data.DisplayName(record.Ref));

    void OnRageLevel(Packet packet)
    {
        if (!BerserkRules.ReadVuveLevel(packet, out var uid, out var level))
            return;
        if (uid == my.UniqueId)
            my.SetVuveLevel(level);
        else if (Find(uid) is { Kind: SpawnKind.Player } entity)
            entity.SetVuveTitle(RageTitle(level, entity.RefObjId, entity.JobState));
    }

    void Describe(ZyrEntity entity, SpawnedObject record)
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.SpawnLook);
        (entity.Rarity, entity.MonsterMark, entity.OwnerJid, entity.SpawnSource) = (record.Rarity, record.MonsterMark, record.OwnerJid, record.Source);
        SetNameExtras(entity, record);
        if (record.Kind == SpawnKind.Portal)
            entity.Gate = () => DimensionGate.Build(record.RuntimeRestricted, record.RuntimeKind, record.RuntimeItemId, data.GetObject(record.RuntimeItemId)?.Item, models.Party.Leader?.Name, Text);
        if (record.Ref is { } row && record.Kind != SpawnKind.Player)
        {
            entity.Level = row.Level;
            entity.MaxHp = TargetHp.Max(row.MaxHp, record.Kind == SpawnKind.Monster, record.Rarity, record.MonsterMark);
            entity.Hp = record.ShownHp != 0 || record.Kind == SpawnKind.Structure ? record.ShownHp : entity.MaxHp;
        }
        if (!string.IsNullOrEmpty(record.GuildName))
            entity.SetGuild(record.GuildName, record.GuildGrantName, record.GuildName == models.Guild.Name);
        if (record.Kind == SpawnKind.Cos && !string.IsNullOrEmpty(record.OwnerName))
            entity.SetOwnerLine(CosOwner.Line(record.OwnerName, record.OwnerJobState, TypeOf(record)));
    }

    void SetNameExtras(ZyrEntity entity, SpawnedObject record)
    {
        switch (record.Kind)
        {
            case SpawnKind.Player:
                (entity.PvpState, entity.PvpCape, entity.JobState, entity.JobLevel, entity.GuildId) =
                    (record.PvpState, record.PvpCape, record.JobState, record.JobLevel, record.GuildId);
                entity.SetNameExtras(PlateKind.Player, RageTitle(record.VuveLevel, record.RefObjId, record.JobState),
                    IsBeginner(record.MarkFlags) ? NameplateRules.BeginnerIcon : null, NameplateRules.JobIcon(record.JobState), iconsByOwnNameOption: true);
                entity.SetChangeBar(record.ChangeSeconds);
                break;
            case SpawnKind.Monster:
                Plate(PlateKind.Monster, record.MonsterMark == 1 ? NameplateRules.PartyMobIcon : null);
                break;
            case SpawnKind.Npc or SpawnKind.Guard or SpawnKind.Portal:
                Plate(PlateKind.Npc);
                break;
            case SpawnKind.Cos:
                entity.JobState = record.OwnerJobState;
                Plate(PlateKind.Cos);
                break;
            case SpawnKind.Structure:
                Plate(PlateKind.Structure);
                break;
        }

        void Plate(PlateKind kind, string? icon = null) => entity.SetNameExtras(kind, null, icon, null, iconsByOwnNameOption: false);
    }

    string? Text(string key) => data.Names?.Get(key);
}
