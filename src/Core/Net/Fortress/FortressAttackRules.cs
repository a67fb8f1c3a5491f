using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Who may attack what in a war for a fortress.</summary>
public static class FortressAttackRules
{
    /// <summary>Bits of a structure's state. A gate that is open counts as broken.</summary>
    public const ushort StateDestroyed = 1, StateBroken = 2, StateOpen = 2;

    /// <summary>Stands for no colour of its own.</summary>
    public const uint NoColor = PlayerNameColors.White;

    public static bool IsHeadquarters(TypeId type) => FortressStructureRules.IsHeadquarters(type);

    public static bool Clickable(ushort state) => (state & (StateDestroyed | StateBroken)) == 0;

    /// <summary>Those who defend fight the camps of the others; those attack everything but camps of their own side.</summary>
    /// <param name="relation">Of the guild that a headquarters belongs to.</param>
    public static bool StructureAttackable(bool warHere, bool iDefend, bool isHeadquarters, int relation) =>
        warHere && (iDefend ? isHeadquarters : !isHeadquarters || relation == PkContext.EnemySide);

    public static bool GuardAttackable(bool warHere, int relation) => warHere && FortressWarSides.IsEnemy(relation);

    public static uint GuardNameColor(bool warHere, uint guardGuild, uint myGuild, int relation, bool iDefend) =>
        warHere && guardGuild != 0 && myGuild != 0 ? PlayerNameColors.FortressColor(relation, iDefend) : NoColor;
}
