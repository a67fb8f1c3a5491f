namespace ZyrMobile.Data;

/// <summary>Marks on the maps.</summary>
public enum MapSign { Monster, Unique, Npc, Player, Party, Animal }
