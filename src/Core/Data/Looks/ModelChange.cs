namespace ZyrMobile.Data;

/// <summary>The models that an object may take on, its forms.</summary>
public static partial class ModelChange
{
    /// <summary>The model paths of an object's model column, or null when it holds none.</summary>
    public static string[]? FormModels(string? column) =>
        column?.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries) is { Length: > 0 } models ? models : null;
}
