/*
 * Shows the effect of an item on its user, unless ZyrSystemDeco.PlayItem has already taken care of
 * it. The return scroll runs longer than other items, and only the player's own leaves its loops
 * in itemLoops, where EndItemLoops can stop them early.
 */
using KestravaSecurityApi;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.Game;

// What shows on somebody who uses an item.
public sealed partial class ZyrCombatFeature
{
    /// <summary>How long it shows, in seconds.</summary>
    const float ReturnScrollSeconds = 20, ItemSeconds = 2;

    readonly List<ZyrEffect> itemLoops = [];

    void OnItemUse(Packet packet)
    {
        if (!CombatProtocol.ReadItemUseEffect(packet, out var uid, out var refItem) || World.Data is not { } data
            || World.Find(uid) is not { } user || data.Items?.Get(refItem) is not { } item || ZyrSystemDeco.PlayItem(data, user, item, ItemMoment.Used))
            return;
        var name = SystemEffects.ForItem(item.Type);
        var returns = name == SystemEffects.ReturnScroll;
        List<ZyrEffect>? loops = null;
        if (returns && user == World.Player)
        {
            EndItemLoops();
            loops = itemLoops;
        }
        var seconds = returns ? ReturnScrollSeconds : ItemSeconds;
        // The item's code name is the second choice, tried only when the effect chosen by type
        // could not be played.
        if (!fx.PlaySystem(name, user, loops, seconds))
            fx.PlaySystem(item.CodeName, user, loops, seconds);
    }

    void EndItemLoops()
    {
        // Some loops may have ended by themselves, so only living ones are stopped; the list is
        // emptied of both.
        foreach (var loop in itemLoops)
            if (loop.Lives())
                loop.Stop();
        itemLoops.Clear();
    }
}
