using ZyrMobile.Formats;

namespace ZyrMobile.Stage.Game;

// What signs and marks on the map tell of themselves.
public sealed partial class ZyrWorldMapWindow
{
    MapTip? tip;
    UiRect? explained;

    /// <summary>What is known of the fortress whose map a sign leads to; null for other signs.</summary>
    public Func<int, string?>? AboutFortress { get; set; }

    /// <summary>How many names of members show.</summary>
    public int NamesShown { get; private set; }

    /// <summary>What the mark of a party's member tells. A star says that he is known by the name of his job.</summary>
    public static string TipOf(PartyMember member, bool inJob) => inJob ? JobSuitRules.Mark + member.Name : member.Name;

    /// <summary>Explains what was pressed, until that is tapped away.</summary>
    void TapTip(Vector2 screen, LocalSign? icon, MonsterShown? monster)
    {
        if (monster != null)
        {
            if (PicturePoint(screen, out var px, out var py) && MonsterAt(px, py) == monster && IconTip(monster) is { Length: > 0 } text)
                tip?.Pin(IconOf(monster), monster, text, view);
        }
        else if (icon != null && Mode != WorldMapMode.World && signs.At(screen) == icon && SignTip(icon.Row) is { Length: > 0 } about)
            tip?.Pin(icon.Rect, icon.Row, about, view);
    }

    string? SignTip(WorldMapLocalInfo sign) =>
        Mode == WorldMapMode.World ? AboutFortress?.Invoke(sign.LinkOrArrow) : sign.TooltipCode.Length > 0 ? Context.Say(sign.TooltipCode, "") : null;

    /// <summary>Explains the sign on which the mouse rests, and that of a fortress also while it is held.</summary>
    void ExplainPointed()
    {
        var monster = !touch.Down && PointedPixel(out var px, out var py) ? MonsterAt(px, py) : null;
        var sign = touch.Down ? Mode == WorldMapMode.World && !viewDragged ? pressedIcon : null
            : monster == null && touch.Pointed is { } over ? signs.At(over) : null;
        var mark = monster != null ? IconOf(monster) : sign?.Rect;
        if (mark == explained)
            return;
        tip?.EndPeek();
        explained = mark;
        if (mark != null)
            tip?.Peek(mark, monster != null ? IconTip(monster) : SignTip(sign!.Row), beside: monster == null && Mode == WorldMapMode.World);
    }

    /// <summary>Names the members under the pointer, one of the academy and one of the party.</summary>
    void UpdateNames()
    {
        NamesShown = 0;
        var pointed = PointedPixel(out var px, out var py);
        var (academy, party) = (false, false);
        for (var i = 0; i < marksUsed; i++)
        {
            var mark = marks[i];
            ref var taken = ref mark.Kind == MarkKind.Academy ? ref academy : ref party;
            var named = pointed && mark.HasName && !taken && WorldMapData.HitsMark(px, py, mark.Px, mark.Py);
            mark.ShowName(named);
            if (!named)
                continue;
            taken = true;
            NamesShown++;
        }
    }
}
