using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>The line below a pet or vehicle that names its owner.</summary>
public static class CosOwner
{
    /// <summary>Hired fighters show their master in brackets.</summary>
    public static bool IsType5(TypeId type) => type is { Bionic: true, T1: 1, T2: 2, T3: 3, T4: 5 };

    public static string Line(string? owner, byte ownerState, TypeId type) =>
        string.IsNullOrEmpty(owner) ? "" : IsType5(type) ? $"[{owner}]" : JobSuitRules.NameLabel(owner, ownerState);
}
