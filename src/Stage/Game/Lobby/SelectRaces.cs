/*
 * Puts the props of the race choice on the lobby stage and turns a point of the screen into a race
 * by casting a ray at the two idols. Build spreads over several frames while Open and Close may be
 * called, so it ends by applying the current IsOpen to the lizard and the cards. Open allows the
 * cards to be placed, Choose fades one in and the other out, and Close resets the choice. A card's
 * place comes from projecting its idol through SelectFlight's camera, so it is right only for the
 * camera at the time of PlaceCards.
 */
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>The idols that stand for the races of a new character, with a card for each.</summary>
sealed class SelectRaces(LobbySelectScene scene, SelectFlight flight, SelectControls controls)
{
    public const int None = -1, Europe = 0, China = 1;

    const float LeaveSeconds = 0.3f;
    const uint LizardArrivalMotion = 1;
    const float LizardBlendOutMs = 200;

    ZyrModel? idolEurope, idolChina, lizard;

    /// <summary>The player may choose one.</summary>
    public bool IsOpen { get; private set; }

    /// <summary>Whose card shows.</summary>
    public int Chosen { get; private set; } = None;

    /// <summary>Builds the things of the choice, one a frame; the characters are seen first.</summary>
    public async Task Build(LobbyStage stage, Func<bool> isOver)
    {
        const string box = @"res\interface\box.bsr", europe = @"res\interface\interface_idol_europe.bsr",
            china = @"res\interface\interface_idol_china.bsr", guard = @"res\interface\interface_lizard.bsr";
        var files = ClientFiles.Files;
        await ZyrLoads.Run("lobby props", () =>
        {
            foreach (var resource in (ReadOnlySpan<string>)[box, europe, china, guard])
                ZyrResources.Prefetch(resource, files);
        });
        foreach (var (resource, place) in new[] { (box, scene.Box), (europe, scene.IdolEurope), (china, scene.IdolChina), (guard, scene.Lizard) })
        {
            // Asked again before each prop, because the screen may end during any of the awaits
            // and a prop built afterwards would be attached to a stage that nobody wants.
            if (isOver())
                return;
            var prop = Prop(stage, resource, place);
            // The box matches no branch: it stands on the stage, but nothing here addresses it
            // again.
            if (resource == europe)
                idolEurope = prop;
            else if (resource == china)
                idolChina = prop;
            else if (resource == guard)
                lizard = prop;
            await MainThread.NextFrame();
        }
        if (isOver())
            return;
        // The standing loop starts before ShowLizard, which may play the arrival clip; in the
        // other order the loop would be started after the arrival.
        lizard?.Play(ZyrAnimationType.Stand, ZyrModel.DefaultGroup, loop: true);
        // If Open ran during the loading, it found neither lizard nor idols, so both of its steps
        // are repeated here. If it hasn't run, this hides the lizard and PlaceCards returns at
        // once.
        ShowLizard(IsOpen);
        PlaceCards();
    }

    /// <summary>The camera has come to the idols.</summary>
    public void Open()
    {
        IsOpen = true;
        PlaceCards();
        ShowLizard(true);
    }

    /// <summary>The camera leaves them.</summary>
    public void Close()
    {
        (IsOpen, Chosen) = (false, None);
        // Only the cards leave. The lizard keeps its state until a separate ShowLizard(false).
        controls.Fade(SelectIds.ChinaCard, 0, LeaveSeconds);
        controls.Fade(SelectIds.EuropeCard, 0, LeaveSeconds);
    }

    public void ShowLizard(bool arrives)
    {
        if (!lizard.Lives())
            return;
        lizard.Owner.ActiveSelf = arrives;
        if (!arrives || lizard.FindClip(LizardArrivalMotion, ZyrModel.DefaultGroup) is not { } clip)
            return;
        // A cyclic clip has no end of its own and is looped; any other plays once and is given the
        // blend-out time.
        if (clip.IsCyclic)
            lizard.Animator?.PlayLoop(clip, 0, 1, 1);
        else
            lizard.Animator?.PlayOnce(clip, 0, LizardBlendOutMs, 1);
    }

    /// <summary>The race whose idol stands at a point of the screen.</summary>
    public int At(Vector2 point) => flight.RayAt(point) is not { } ray ? None : Hits(idolChina, ray) ? China : Hits(idolEurope, ray) ? Europe : None;

    /// <summary>Tells of a race.</summary>
    public void Choose(int race)
    {
        // None fades both cards out, as it equals neither race.
        Chosen = race;
        controls.Fade(SelectIds.EuropeCard, race == Europe ? 1 : 0, CharacterSelectScreen.IdolCardFadeSeconds);
        controls.Fade(SelectIds.ChinaCard, race == China ? 1 : 0, CharacterSelectScreen.IdolCardFadeSeconds);
        PlaceCards();
    }

    /// <summary>
    /// Returns while closed, so cards that Close is still fading out keep their last place.
    /// </summary>
    public void PlaceCards()
    {
        if (!IsOpen)
            return;
        PlaceCard(controls[SelectIds.EuropeCard], idolEurope);
        PlaceCard(controls[SelectIds.ChinaCard], idolChina);
    }

    /// <summary>
    /// A prop that can't be built costs only itself: the failure is logged, Build goes on with the
    /// next, and the null is later caught by the Lives checks, so that idol can't be hit and its
    /// card isn't moved.
    /// </summary>
    ZyrModel? Prop(LobbyStage stage, string resource, LobbyScenePlace place)
    {
        try
        {
            var prop = ZyrModelBuilder.BuildResource(resource);
            prop.Owner.Attach(stage.Props);
            flight.Put(prop, place, 1);
            return prop;
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] {resource}: {failure.Message}");
            return null;
        }
    }

    static bool Hits(ZyrModel? idol, Ray ray)
    {
        if (!idol.Lives())
            return false;
        // The ray goes into the idol's own space, so a turned idol can be tested against its
        // unturned box. TransformNormal leaves the translation out of the direction, which only
        // the origin may take.
        var toIdol = Space.Inverse(idol.Transform.World);
        var local = new Ray(Vector3.Transform(ray.Origin, toIdol), Space.Direction(Vector3.TransformNormal(ray.Direction, toIdol)));
        return float.IsFinite(BoxOf(idol).Distance(local));
    }

    /// <summary>The box round an idol in its own space.</summary>
    static Bounds BoxOf(ZyrModel idol)
    {
        // The first six numbers are two opposite corners. With fewer, the box is joined from the
        // meshes of the parts that still live.
        if (idol.Resource.BoundingBox is [var x, var y, var z, var toX, var toY, var toZ, ..])
            return Bounds.Between(new(x, y, z), new(toX, toY, toZ));
        Bounds? box = null;
        var toIdol = Space.Inverse(idol.Transform.World);
        foreach (var part in idol.BaseParts)
            if (part is { Gone: false, Mesh: { } mesh })
            {
                // The left matrix applies first: from the part's space to the world, then from the
                // world into the idol's space.
                var around = mesh.Bounds.Transform(part.Transform.World * toIdol);
                box = box?.With(around) ?? around;
            }
        return box ?? default;
    }

    void PlaceCard(UiRect? card, ZyrModel? idol)
    {
        // A card whose idol isn't before the camera stays where it was.
        if (card == null || !idol.Lives() || !flight.Project(idol.Transform.ToWorld(BoxOf(idol).Center), out var at))
            return;
        // Centres the card on the idol in whole units: at 300.7 with a card 121 wide, left is 300
        // - 60 = 240. Only the left edge is limited.
        var left = (int)at.X - (int)card.Size.X / 2;
        LobbyLayout.At(card, Math.Max(left, CharacterSelectScreen.IdolCardMinX), (int)at.Y);
    }
}
