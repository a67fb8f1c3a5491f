/*
 * Reads the item sets once for each GameData and tracks for each entity which of them it wears.
 * For dresses an entity's kept state in its present equipment; PlayChange only reads that state,
 * so For has to run first after a change of clothes.
 */
using System.Runtime.CompilerServices;
using ZyrMobile.Stage.Game;
using ZyrMobile.Stage.Game.Audio;

namespace ZyrMobile.Stage.World;

/// <summary>The item sets of the game, and who wears one whole.</summary>
public static class ZyrSetModels
{
    /// <summary>
    /// Weak keys: an entry doesn't keep its game data or entity alive.
    /// </summary>
    static readonly ConditionalWeakTable<GameData, ItemSetTable> Tables = [];
    static readonly ConditionalWeakTable<ZyrEntity, SetModelState> States = [];

    public static ItemSetTable Sets(GameData data) => Tables.GetValue(data, static data =>
    {
        var table = new ItemSetTable();
        try
        {
            // If reading fails, the empty table is kept for this GameData, and the file isn't
            // tried again.
            table = ItemSetTable.Parse(RefObjectTable.TextLines(ClientFiles.ReadMedia(RefObjectTable.TextDataDir + ItemSetTable.File)));
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] {ItemSetTable.File}: {failure.Message}");
        }
        table.Link(data.Items?.All);
        return table;
    });

    /// <summary>How somebody looks who wears that.</summary>
    public static SetModelState Fresh(GameData data, IEnumerable<uint>? equipment)
    {
        var state = new SetModelState(id => data.Items?.Get(id), id => Sets(data).Get(id));
        state.Dress(equipment);
        return state;
    }

    /// <summary>The sets that somebody in the world wears.</summary>
    public static SetModelState For(GameData data, ZyrEntity? entity)
    {
        // Nobody has no state to keep, so a bare one is made each time.
        if (entity == null)
            return Fresh(data, null);
        if (!States.TryGetValue(entity, out var state))
            States.Add(entity, state = Fresh(data, null));
        state.Dress(entity.Equipment);
        return state;
    }

    /// <summary>Shows that a set became whole, or was broken.</summary>
    public static void PlayChange(GameData data, ZyrEntity entity, bool putOn)
    {
        if (!States.TryGetValue(entity, out var state))
            return;
        // Putting a piece on can also break a set, by replacing one of its pieces, so Deactivated
        // is checked even when putOn is true.
        if (putOn && state.Activated)
            Show("ITEM_SETITEM_ACTIVE", InterfaceSounds.SetWhole);
        else if (state.Deactivated)
            Show("ITEM_SETITEM_DEACTIVE", InterfaceSounds.SetBroken);

        void Show(string effects, string sound)
        {
            ZyrSystemDeco.StartSet(data, entity, effects, endAtOnce: true);
            ZyrAudio.PlayUi(sound);
        }
    }
}
