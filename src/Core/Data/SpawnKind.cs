namespace ZyrMobile.Data;

/// <summary>What a spawned world object is.</summary>
public enum SpawnKind
{
    Player, Monster, Npc,
    /// <summary>A pet or vehicle.</summary>
    Cos,
    Guard, Structure, Item, Portal, EventObject, SkillObject,
}
