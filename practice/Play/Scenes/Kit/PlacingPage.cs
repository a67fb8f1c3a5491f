using ZyrMobile.IO;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Practice.Play.Scenes.Kit;

/// <summary>
/// Two windows that open side by side and stay so when the screen changes, and the cursors that tell what a click
/// will do: as the mouse pointer, or on phones as pictures.
/// </summary>
public sealed class PlacingPage : KitPage
{
    readonly List<(UiRect Place, int Id)> cursors = [];
    ZyrCursor cursor = null!;

    public override string Name => "placing";

    protected override void Build()
    {
        cursor = new(Canvas, Scale);
        var shop = Window("A shop", 0, 0, 240, 200);
        var bag = Window("A bag", 0, 0, 200, 300);
        Text(bag, "Drag me by my title.", 20, 46, 160);
        foreach (var id in ClientCursors.Ids)
        {
            var place = PcLayoutBuilder.Place(shop, $"{id}", 24 + cursors.Count % 5 * 40, 48 + cursors.Count / 5 * 44, 32, 32, Scale);
            place.Owner.Add<Picture>(static ground => ground.Color = new(0, 0, 0, 0.3f));
            new ZyrCursorPicture(place, id, () => ClientCursors.Decode(id), "Cursor", Scale).Place(place.ScreenArea.Min + place.ScreenArea.Size * 0.4f);
            cursors.Add((place, id));
        }
        PcWindowPlace.Pair(shop, bag, Scale);
    }

    public override void Step(int frame)
    {
        var hovered = cursors.Find(static each => each.Place.Contains(Input.Mouse));
        if (hovered.Place != null)
            cursor.SetHover(hovered.Id, Input.Mouse);
        else
            cursor.ClearHover();
        cursor.Tick();
    }
}
