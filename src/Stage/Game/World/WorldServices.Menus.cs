namespace ZyrMobile.Stage.Game;

// Who opens what: "#" and the number of a button in the menu bar, or names such as "system.option".
public sealed partial class WorldServices
{
    readonly Dictionary<string, Action> menus = [];

    /// <returns>False when the id is taken.</returns>
    public bool RegisterMenu(string? id, Action? open) => !string.IsNullOrEmpty(id) && open != null && menus.TryAdd(id, open);

    /// <summary>Frees the id if it still opens that.</summary>
    public void UnregisterMenu(string? id, Action? open)
    {
        if (id != null && open != null && menus.TryGetValue(id, out var present) && present == open)
            menus.Remove(id);
    }

    public bool HasMenu(string? id) => id != null && menus.ContainsKey(id);

    /// <returns>True when somebody registered it, also when opening fails.</returns>
    public bool OpenMenu(string? id)
    {
        if (id == null || !menus.TryGetValue(id, out var open))
            return false;
        try
        {
            open();
        }
        catch (Exception failure)
        {
            Log.Error($"[ZyrMobile] opening the menu {id}", failure);
        }
        return true;
    }

    public bool OpenRegistered(string? id) => OpenMenu(id);
}
