using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>A picture that belongs to a map itself.</summary>
sealed record LocalSign(UiRect Rect, WorldMapLocalInfo Row);

/// <summary>The texts and pictures that belong to a map itself.</summary>
/// <param name="pictures">Where they lie, as <paramref name="texts"/>.</param>
sealed class LocalSigns(WindowContext context, UiRect pictures, UiRect texts)
{
    const int MaxRows = 512, LabelHalf = 100, LabelHeight = 16;

    readonly List<LocalSign> signs = [];
    readonly List<Picture> signPool = [];
    readonly List<PcText> labelPool = [];

    float Scale => context.Scale;

    public void Show(WorldMapData data, int mapId)
    {
        signs.Clear();
        var world = data.Map(WorldMapData.WorldMapId);
        var labels = 0;
        foreach (var row in data.LocalInfoOf(mapId))
        {
            if (labels + signs.Count >= MaxRows)
                break;
            WorldMapData.LocalInfoPixel(row, world?.Left ?? WorldMapData.WorldFirstTileX, world?.Top ?? WorldMapData.WorldFirstTileY, out var px, out var py);
            if (row.IsText && context.Say(row.Text, "") is { Length: > 0 } text)
                ShowLabel(labels++, row, text, px, py);
            else if (row.IsPicture && ZyrUiTextures.Get(row.Text) is { } picture)
                ShowSign(row, picture, px, py);
        }
        for (var i = labels; i < labelPool.Count; i++)
            labelPool[i].Owner.ActiveSelf = false;
        for (var i = signs.Count; i < signPool.Count; i++)
            signPool[i].Owner.ActiveSelf = false;
    }

    public LocalSign? Of(WorldMapLocalInfo row) => signs.Find(sign => sign.Row == row);

    public LocalSign? At(Vector2 screen)
    {
        foreach (var sign in signs)
            if (sign.Rect.Contains(screen))
                return sign;
        return null;
    }

    void ShowLabel(int index, WorldMapLocalInfo row, string text, int px, int py)
    {
        if (index == labelPool.Count)
        {
            var made = PcLayoutBuilder.AddText(texts, "", 0, 0, 1, 1, Alignment.UpperCenter, Vector4.One, Scale, "Label");
            made.RichText = false;
            ZyrUi.Shade(made, 1, Scale);
            labelPool.Add(made);
        }
        var label = labelPool[index];
        label.Owner.ActiveSelf = true;
        label.Text = row.LinkOrArrow switch { 1 => "<-" + text, 2 => text + "->", _ => text };
        (label.Bold, label.Color) = (row.Bold, HudKit.Argb(row.Color));
        label.Owner.Get<Shadow>()!.IsEnabled = row.Blur;
        PcLayoutBuilder.Place(label.Rect.ParentRect!, px - LabelHalf, py, new(2 * LabelHalf, LabelHeight), Scale);
    }

    void ShowSign(WorldMapLocalInfo row, Texture picture, int px, int py)
    {
        if (signs.Count == signPool.Count)
            signPool.Add(ZyrUi.Rect(pictures, "Info").Owner.Add<Picture>(static sign => sign.TakesTouches = false));
        var sign = signPool[signs.Count];
        sign.Owner.ActiveSelf = true;
        sign.Texture = picture;
        PcLayoutBuilder.Place(sign.Rect, px, py, new(row.Pic < 1 ? picture.Width : row.Pic, row.Size < 1 ? picture.Height : row.Size), Scale);
        signs.Add(new(sign.Rect, row));
    }
}
