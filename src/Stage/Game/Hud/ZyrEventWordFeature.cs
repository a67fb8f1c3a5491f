using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The letters of an event's word that the player has collected, at the top of the screen.</summary>
public sealed class ZyrEventWordFeature : WorldFeature
{
    EventWordTable table = EventWordTable.Parse([]);
    (UiRect Box, UiRect Letter)[] boxes = [];
    UiRect? root;
    int shownChanges = -1;

    public override void Tick(float deltaTime)
    {
        if (root == null || World.Inventory is not { } inventory || shownChanges == inventory.Changes)
            return;
        shownChanges = inventory.Changes;
        Show(inventory);
    }

    void Show(Inventory inventory)
    {
        var held = EventWordLayout.Held(table, inventory.BagSlots.Select(slot => inventory.Slots.GetValueOrDefault(slot)?.Ref?.CodeName));
        foreach (var (box, letter) in boxes)
        {
            HudKit.SetPicture(box, null);
            HudKit.SetPicture(letter, null);
        }
        foreach (var value in held)
        {
            var (box, letter) = boxes[(value >> 8) - 1];
            HudKit.SetPicture(box, EventWordLayout.BoxPicture);
            HudKit.SetPicture(letter, EventWordLayout.LetterPicture((char)(value & 0xFF)));
        }
        root!.Owner.KeepActive(held.Count > 0);
    }

    protected override void Attached()
    {
        try
        {
            table = EventWordTable.Load(ClientFiles.Files);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] event word: {failure.Message}");
        }
        if (World.HudRoot is not { } hud || table.PairCount == 0)
            return;
        var scale = World.HudScale;
        root = ZyrUi.Rect(hud, "Event word");
        root.Hang(new(0.5f, 1), HudKit.Snap(new(0, -EventWordLayout.Top * scale)), HudKit.Snap(new Vector2(EventWordLayout.Width(table.PairCount), EventWordLayout.Height) * scale));
        boxes = [.. Enumerable.Range(0, table.PairCount).Select(i => (Place("Box", i), Place("Letter", i)))];
        root.Owner.ActiveSelf = false;
        ScreenSpace.Of(hud).Claim(ScreenPlace.Letters, root);

        UiRect Place(string name, int i) => PcLayoutBuilder.Place(root, $"{name} {i + 1}", EventWordLayout.PairX(i), EventWordLayout.Inset, EventWordLayout.Box, EventWordLayout.Box, scale);
    }

    protected override void Detached()
    {
        root?.Owner.Destroy();
        (root, boxes, shownChanges) = (null, [], -1);
    }
}
