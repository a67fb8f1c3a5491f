namespace ZyrMobile.Data;

/// <summary>Whose name a plate shows; options differ by it.</summary>
public enum PlateKind : byte { Other, Me, Player, Monster, Cos, Npc, Item, Structure }
