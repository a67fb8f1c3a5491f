using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>Those who stand in the scene, a page at a time: their models, their names, and whom the pointer or a tap means.</summary>
sealed partial class SelectActors(LobbyContext context, LobbySelectScene scene, SelectFlight flight, LobbyLayout layout, UiRect names)
{
    const int PerPage = LobbyPages.PageSize;
    const float LargestPart = 60;

    static readonly Bounds body = new(new(0, 9, 0), new(4, 9, 4));
    static readonly Vector3 largestBody = new(5, 15, 5);

    readonly List<SelectActor> all = [];

    /// <summary>The latest build; earlier ones end at their next step.</summary>
    int generation;

    public IReadOnlyList<SelectActor> All => all;
    public int Count => all.Count;
    public int Page { get; private set; }

    int FirstShown => Page * PerPage;
    int EndOfShown => Math.Min(all.Count, FirstShown + PerPage);

    /// <summary>Puts these characters there; their models follow, one a frame.</summary>
    public async Task Show(List<LobbyCharacter> characters)
    {
        var build = ++generation;
        Release();
        (hovered, Page) = (-1, 0);
        var places = scene.Places(Math.Min(characters.Count, CharacterSelectScreen.MaxBuiltCharacters), PerPage);
        var data = context.Data;
        for (var i = 0; i < places.Length; i++)
            all.Add(new(characters[i], places[i], LobbyCreateCatalog.IsFemaleCode(data?.GetObject(characters[i].RefObjId)?.CodeName)));
        if (data == null)
            return;

        try
        {
            await Task.WhenAll(all.Select(actor => ZyrActors.PrefetchAsync(
                data, actor.Character.RefObjId, Ids(actor.Character.Equipment), Ids(actor.Character.Avatars))).ToArray());
        }
        catch (Exception failure)
        {
            // Building reads it again, and leaves out whoever can't be built.
            Log.Warning($"[ZyrMobile] prefetch: {failure.Message}");
        }
        foreach (var actor in all.ToArray())
        {
            if (build != generation)
                return;
            Build(actor);
            await MainThread.NextFrame();
        }
    }

    /// <summary>Nobody stands there any more, and nobody comes.</summary>
    public void Leave()
    {
        generation++;
        Release();
    }

    public void GoToPage(int page)
    {
        if (page == Page)
            return;
        Page = page;
        foreach (var actor in all)
            actor.Reappear();
        ShowPage();
    }

    public void Step(float seconds)
    {
        for (var i = 0; i < all.Count; i++)
        {
            all[i].Step(seconds);
            PlaceName(i, all[i]);
        }
    }

    /// <summary>The number of whoever stands at a point of the screen; −1 for nobody.</summary>
    public int At(Vector2 point, bool nearest)
    {
        if (flight.RayAt(point) is not { } ray)
            return -1;
        var (found, least) = (-1, float.PositiveInfinity);
        for (var i = FirstShown; i < EndOfShown; i++)
            if (all[i].Model != null && all[i].Bounds.Distance(ray) is var away && away < least)
            {
                (found, least) = (i, away);
                if (!nearest)
                    break;
            }
        return found;
    }

    static List<uint> Ids(List<LobbyItem> items) => items.ConvertAll(static item => item.RefItemId);

    static Func<uint, byte>? PlusOf(List<LobbyItem> items) => items.Exists(static item => item.Plus != 0)
        ? id => items.FindLast(item => item.RefItemId == id && item.Plus != 0).Plus
        : null;

    void Build(SelectActor actor)
    {
        if (context.Stage is not { } stage)
            return;
        var character = actor.Character;
        try
        {
            var model = BodyOf(character);
            model.Owner.Name = character.Name;
            model.Owner.Attach(stage.Props);
            flight.Put(model, actor.Place, LobbyProtocol.HeightFactor(character.Scale));
            ZyrBodyShape.ApplyVolume(model, character.Scale);
            model.Animator?.OnlyWhenVisible = false;
            actor.Rest(model);
            actor.Take(model, BodyBounds(model));
            ShowPage();
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] character {character.Name}: {failure.Message}");
        }
    }

    ZyrModel BodyOf(LobbyCharacter character)
    {
        try
        {
            return ZyrActors.BuildCharacter(context.Data!, character.RefObjId, Ids(character.Equipment), Ids(character.Avatars), PlusOf(character.Equipment));
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] character {character.Name}: {failure.Message}");
            // Only who stands there can be chosen.
            return ZyrActors.BuildMissing();
        }
    }

    /// <summary>The box in which a tap means this character.</summary>
    static Bounds BodyBounds(ZyrModel model)
    {
        var place = model.Transform.Position;
        var box = body with { Center = body.Center + place };
        foreach (var part in model.BaseParts)
            Take(part);
        foreach (var piece in model.Pieces)
            foreach (var part in piece.Renderers)
                Take(part);
        return new(place with { Y = box.Center.Y }, Vector3.Min(box.Extents, largestBody));

        void Take(Renderer? part)
        {
            if (part is not { Gone: false, IsEnabled: true, Mesh: { } mesh })
                return;
            var around = mesh.Bounds.Transform(part.Transform.World);
            if (around.Extents.Length() * 2 < LargestPart)
                box = box.With(around);
        }
    }

    void Release()
    {
        foreach (var actor in all)
            actor.Release();
        all.Clear();
    }

    void ShowPage()
    {
        for (var i = 0; i < all.Count; i++)
            if (all[i].Model.Lives())
                all[i].Model!.Owner.ActiveSelf = i / PerPage == Page;
    }

    /// <summary>Where the mouse or a finger is; null for none.</summary>
    static Vector2? PointerPosition() => Input.Touches is [var finger, ..] ? finger.Position : EngineHost.Options.Phone ? null : Input.Mouse;
}
