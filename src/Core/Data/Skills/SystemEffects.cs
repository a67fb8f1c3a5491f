namespace ZyrMobile.Data;

/// <summary>Keys of the effects that belong to no skill.</summary>
public static class SystemEffects
{
    public const string HpPotion = "SYSTEM_HPPOTION", MpPotion = "SYSTEM_MPPOTION", Life = "SYSTEM_LIFE",
        ReturnScroll = "SYSTEM_RETURNSCROLL", ReturnScrollResult = "SYSTEM_RETURNSCROLLRESULT",
        LevelUp = "SYSTEM_LEVELUP", Appear = "SYSTEM_APPEAR", Knockback = "SYSTEM_KNOCKBACK", PetLevelUp = "SYSTEM_PET_LEVEL_UP",
        CosHpPotion = "SYSTEM_COS_HPPOTION", CosMpPotion = "SYSTEM_COS_MPPOTION", CosHgpPotion = "SYSTEM_COS_HGPPOTION",
        CureAll = "PARAM_CURE_ALL", CureCos = "STATUS_CURE_COS", PetAppear = "SYSTEM_PET_APPEAR";

    /// <summary>What shows around a pet that was called ends after this time at the latest.</summary>
    public const float PetAppearSeconds = 10;

    /// <summary>The owner has just summoned the pet.</summary>
    public const byte SourceSpawned = 1;

    /// <summary>Null for those that simply stand there.</summary>
    public static string? ForCosSpawn(TypeId type, byte source) =>
        source == SourceSpawned && type is { Bionic: true, T1: 1, T2: 2, T3: 3, T4: 3 or 4 } ? PetAppear : null;

    /// <summary>What the use of an item shows; null for nothing of its own.</summary>
    public static string? ForItem(TypeId type) => !type.IsEtc ? null : (type.T3, type.T4) switch
    {
        (1, 1) => HpPotion,
        (1, 2) => MpPotion,
        (1, 3) => Life,
        (1, 4) => CosHpPotion,
        (1, 5) => CosMpPotion,
        (1, 9) => CosHgpPotion,
        (2, 1 or 6) => CureAll,
        (2, 7) => CureCos,
        (3, _) => ReturnScroll,
        _ => null,
    };
}
