/*
 * Lets the player pick a race by tapping one of two idols, then asks for a new character of it.
 * OnCreate checks the character limit and either goes straight to CreateRace, where the server
 * allows a single race, or flies the camera to the idols. Taps then go from PickIdol to
 * ChooseIdol: the first shows that idol's card, a second on the same idol calls CreateRace. The
 * shared mode decides which of these steps count, and OnCancelRegion flies back.
 */
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

// The choice of a race for a new character, between the idols that stand for them.
public sealed partial class CharacterSelectScreen
{
    public const int IdolTextLineHeight = 16;
    public const float IdolCardFadeSeconds = 1 / 3f, IdolCardMinX = 5;

    const float IdolCardLeaveSeconds = 0.3f, TitleBackSeconds = 2;
    /// <summary>
    /// NoIdol equals neither idol's number, so the first tap after a flight to the region can't
    /// pass for a second one.
    /// </summary>
    const int NoIdol = -1, IdolOfEurope = 0, IdolOfChina = 1;
    const uint LizardArrivalMotion = 1;
    const float LizardBlendOutMs = 200;

    int chosenIdol = NoIdol;

    void OnCreate()
    {
        if (busy || locks > 0 || mode is not (Mode.Entering or Mode.Overview))
            return;
        var settings = Login?.Settings;
        var most = BrenxSwitches.MaxCharacters(settings);
        if (actors.Count >= most)
        {
            log.Add(LobbyText.Format(context.Text("UIO_MSG_ERROR_CHARACTER_OVER_3", "A maximum of %d characters can be created."), most));
            return;
        }
        switch (BrenxSwitches.RaceRestriction(settings))
        {
            case BrenxSwitches.RaceChinaOnly:
                CreateRace(IdolOfChina);
                return;
            case BrenxSwitches.RaceEuropeOnly:
                CreateRace(IdolOfEurope);
                return;
        }
        Fade(OverviewTitle, 0, (float)LobbySelectScene.RegionSelectSeconds);
        LobbyFader.Of(Control(RegionTitle))?.FadeFromTo(0, 1, (float)LobbySelectScene.RegionSelectSeconds, 0);
        SetOverviewButtons(false, keepPageText: true);
        Fade(CancelRegionButton, 1);
        (mode, chosenIdol) = (Mode.ToRegion, NoIdol);
        // Mode becomes Region only when the camera arrives, so taps on the idols do nothing until
        // then.
        Fly(scene.RegionKeys(back: false), () =>
        {
            mode = Mode.Region;
            PlaceIdolCards();
            ShowLizard(true);
        });
    }

    void CreateRace(int idol)
    {
        mode = Mode.Leaving;
        SetBusy(true);
        foreach (var id in (ReadOnlySpan<int>)[idol == IdolOfChina ? LoadingChina : LoadingEurope, LoadingFrame, LoadingText, LoadingGauge])
            Set(id, 1);
        LobbyControls.Gauge(Control(LoadingGauge), 0);
        // The number handed on is not the idol's own: China is idol 1 but goes out as 0, Europe is
        // idol 0 but goes out as 1.
        Hand(() => CreateRequested?.Invoke(idol == IdolOfChina ? 0 : 1));
    }

    void OnCancelRegion()
    {
        if (busy || mode is not (Mode.ToRegion or Mode.Region))
            return;
        Fade(ChinaCard, 0, IdolCardLeaveSeconds);
        Fade(EuropeCard, 0, IdolCardLeaveSeconds);
        Fade(CancelRegionButton, 0);
        Fade(RegionTitle, 0, TitleBackSeconds);
        Fade(OverviewTitle, 1, TitleBackSeconds);
        (mode, chosenIdol) = (Mode.FromRegion, NoIdol);
        // Cancelling is allowed during the flight there, too: this Fly replaces the waiting
        // arrival action, so the earlier one can't set Mode.Region afterwards.
        Fly(scene.RegionKeys(back: true), () =>
        {
            ShowLizard(false);
            ShowOverview();
        });
    }

    void ShowLizard(bool arrives)
    {
        if (!lizard.Lives())
            return;
        lizard.Owner.ActiveSelf = arrives;
        // Without an arrival clip the lizard is merely made visible and keeps the motion it has.
        if (!arrives || lizard.FindClip(LizardArrivalMotion, ZyrModel.DefaultGroup) is not { } clip)
            return;
        if (clip.IsCyclic)
            lizard.Animator?.PlayLoop(clip, 0, 1, 1);
        else
            lizard.Animator?.PlayOnce(clip, 0, LizardBlendOutMs, 1);
    }

    void PickIdol(Vector2 point)
    {
        if (Camera?.RayAt(point) is not { } ray)
            return;
        if (Hits(idolChina, ray))
            ChooseIdol(IdolOfChina);
        else if (Hits(idolEurope, ray))
            ChooseIdol(IdolOfEurope);
    }

    /// <summary>
    /// The ray is moved into the idol's own space, where its box lies along the axes however the
    /// idol is turned; a finite distance counts as a hit.
    /// </summary>
    static bool Hits(ZyrModel? idol, Ray ray)
    {
        if (!idol.Lives())
            return false;
        var toIdol = Space.Inverse(idol.Transform.World);
        var local = new Ray(Vector3.Transform(ray.Origin, toIdol), Space.Direction(Vector3.TransformNormal(ray.Direction, toIdol)));
        return float.IsFinite(IdolBox(idol).Distance(local));
    }

    /// <summary>The box round an idol in its own space.</summary>
    static Bounds IdolBox(ZyrModel idol)
    {
        // The first six values are two opposite corners: -1, 0, -1, 1, 2, 1 gives a box with its
        // centre at 0, 1, 0. With fewer values the box is joined from the meshes of the parts, and
        // it is the default box if there are none.
        if (idol.Resource.BoundingBox is [var x, var y, var z, var toX, var toY, var toZ, ..])
            return Bounds.Between(new(x, y, z), new(toX, toY, toZ));
        Bounds? box = null;
        var toIdol = Space.Inverse(idol.Transform.World);
        foreach (var part in idol.BaseParts)
            if (part is { Gone: false, Mesh: { } mesh })
            {
                var around = mesh.Bounds.Transform(part.Transform.World * toIdol);
                box = box?.With(around) ?? around;
            }
        return box ?? default;
    }

    /// <summary>Tells of a race; a second time it begins a character of it.</summary>
    void ChooseIdol(int idol)
    {
        if (mode != Mode.Region || busy)
            return;
        if (chosenIdol == idol)
        {
            CreateRace(idol);
            return;
        }
        chosenIdol = idol;
        Fade(EuropeCard, idol == IdolOfEurope ? 1 : 0, IdolCardFadeSeconds);
        Fade(ChinaCard, idol == IdolOfChina ? 1 : 0, IdolCardFadeSeconds);
        PlaceIdolCards();
    }

    /// <summary>
    /// Called when the camera arrives, when the idols are built and at a choice, since camera and
    /// idols may be ready in either order; an idol that isn't there yet is passed over.
    /// </summary>
    void PlaceIdolCards()
    {
        if (mode != Mode.Region)
            return;
        PlaceCard(Control(EuropeCard), idolEurope);
        PlaceCard(Control(ChinaCard), idolChina);
    }

    void PlaceCard(UiRect? card, ZyrModel? idol)
    {
        if (card == null || !idol.Lives() || !ProjectToUi(idol.Transform.ToWorld(IdolBox(idol).Center), out var at))
            return;
        // Centres the card on the idol but keeps it off the left edge: for x 100 and a width of
        // 201, left is 100 - 100 = 0, which becomes 5.
        var left = (int)at.X - (int)card.Size.X / 2;
        LobbyLayout.At(card, Math.Max(left, IdolCardMinX), (int)at.Y);
    }
}
