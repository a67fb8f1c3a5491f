using ZyrMobile.Net;

namespace ZyrMobile.Data;

/// <summary>On some servers a job's suit covers the armour below it.</summary>
public static class FullJobSuit
{
    /// <summary>The world says it from the server's switches, when it begins and when they change.</summary>
    public static bool Enabled { get; set; }

    /// <param name="typeOf">Null for an unknown item, which stays.</param>
    public static List<uint> Visible(List<uint> equipment, Func<uint, TypeId?> typeOf, bool enabled) =>
        enabled && equipment.Exists(id => typeOf(id) is { } type && JobSuitRules.IsSuit(type)) ? equipment.FindAll(id => typeOf(id) is not { } type || !IsArmour(type)) : equipment;

    static bool IsArmour(TypeId type) => type is { IsEquipment: true, T3: (>= 1 and <= 3) or (>= 9 and <= 11) };
}
