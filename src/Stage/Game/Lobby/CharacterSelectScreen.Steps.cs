/*
 * Decides what the player can do on the character screen and moves between its places. Mode names
 * the place, and selected the character it concerns. A step usually sets a passing mode, fades
 * controls and starts a camera flight whose arrival action sets the lasting mode. Handlers test
 * mode and the shared work state first, so a tap in the wrong place or during a request does
 * nothing. Steps that leave the screen go through Hand, which makes it usable again if they fail.
 */
using System.Globalization;
using static ZyrMobile.Stage.Game.Lobby.SelectIds;

namespace ZyrMobile.Stage.Game.Lobby;

// Where the player is on this screen, and the steps from there: to a character, to the races, back.
public sealed partial class CharacterSelectScreen
{
    const float TitleBackSeconds = 2;

    Mode mode;

    /// <summary>Index among the characters, −1 for none.</summary>
    int selected = -1;

    /// <summary>
    /// Entering leads to Overview. A character goes through Zooming, Selected and Returning back to
    /// Overview; the races through ToRegion and Region, then either FromRegion back to Overview or
    /// Leaving.
    /// </summary>
    enum Mode { Entering, Overview, Zooming, Selected, Returning, ToRegion, Region, FromRegion, Leaving }

    /// <summary>
    /// The casts fold both range tests into one: -1 becomes 4294967295, which is beyond any count,
    /// so nobody chosen gives null.
    /// </summary>
    LobbyCharacter? Chosen => (uint)selected < (uint)actors.Count ? actors.All[selected].Character : null;

    /// <summary>
    /// The buttons fade in while the camera still flies, as OnCreate and OnBack already work in
    /// Mode.Entering.
    /// </summary>
    void Enter()
    {
        controls.Fade(CreateButton, 1);
        controls.Fade(BackButton, 1);
        mode = Mode.Entering;
        flight.Fly(scene.EntryKeys, ShowOverview);
    }

    void ShowOverview()
    {
        mode = Mode.Overview;
        // Labels are placed from the camera's view, so this has to wait until it stands at the
        // overview.
        PlaceChangeLabels();
        SetOverviewButtons(true);
    }

    void BuildCharacters()
    {
        // Lets go of the chosen index before the actors change, or it could point at another
        // character in the new list.
        if (selected >= 0)
            ReturnToOverview();
        deletion.RestartClock();
        var built = actors.Show(LobbyPages.Order(Login?.Characters?.Characters));
        // In other modes the buttons are left alone; a flight back to the overview shows them on
        // arrival.
        if (mode == Mode.Overview)
            ShowOverview();
        context.Stage?.SweepAfter(built);
    }

    void OnSceneTapped(Vector2 point)
    {
        // One test covers running work and open boxes, so a tap can't reach the scene behind a
        // box.
        if (!work.IsFree || controls.IsAnyBoxOpen)
            return;
        if (mode == Mode.Region && races.At(point) is not SelectRaces.None and var race)
            ChooseRace(race);
        else if (mode == Mode.Overview && actors.At(point, nearest: true) is >= 0 and var index)
            Select(index);
    }

    /// <summary>Flies to a character and tells about it.</summary>
    internal void Select(int index)
    {
        if ((uint)index >= (uint)actors.Count)
            return;
        selected = index;
        actors.HideNames();
        var (actor, character) = (actors.All[index], actors.All[index].Character);
        var face = scene.HeadHeight(LobbyProtocol.HeightFactor(character.Scale), character.IsDeleting, actor.Female);
        mode = Mode.Zooming;
        // Comes before ShowCard, since both fade StartButton: here it goes out as the passcode
        // button, there it comes in as the card's.
        SetOverviewButtons(false);
        flight.Fly([flight.Current, scene.CloseUp(actor.Place, face)], () =>
        {
            mode = Mode.Selected;
            // A character whose name must change gets the rename box only once the camera has
            // arrived; 0 means no change is needed.
            if (LobbyUnity.RenameMode(character) is not 0 and var kind)
                rename.Open(character, kind);
        });
        // Needs selected to be set already, because ShowCard reads the character through Chosen.
        ShowCard(true);
    }

    /// <summary>
    /// Clears everything that belongs to the chosen character at once, while the overview's buttons
    /// wait for the camera's arrival. Also used after a rename and when a new list comes in.
    /// </summary>
    void ReturnToOverview()
    {
        ShowCard(false);
        messages.Clear();
        deletion.Close();
        rename.Close();
        (selected, mode) = (-1, Mode.Returning);
        flight.Fly([flight.Current, scene.Overview(LobbySelectScene.SelectSeconds)], ShowOverview);
    }

    void SetOverviewButtons(bool on, bool keepPageText = false)
    {
        controls.Fade(CreateButton, on ? 1 : 0);
        controls.Fade(BackButton, on ? 1 : 0);
        // StartButton has two uses: with the passcode enabled it opens that at the overview, so
        // its text is set here and set back in ShowCard.
        if (passcode.IsEnabled)
        {
            controls.SetText(StartButton, context.Text(SecondaryPasscode.MainButtonKey, SecondaryPasscode.MainButtonText));
            controls.Fade(StartButton, on ? 1 : 0);
        }
        if (on)
        {
            ShowPageControls();
            return;
        }
        controls.Fade(LobbyPages.PreviousId, 0);
        controls.Fade(LobbyPages.NextId, 0);
        foreach (var label in LobbyPages.ChangeLabelIds)
            controls.Fade(label, 0);
        // The way to the races keeps the page text; the way to a character fades it.
        if (!keepPageText)
            controls.Fade(LobbyPages.PageLabelId, 0);
    }

    void ShowPageControls()
    {
        var pages = LobbyPages.PageCount(actors.Count);
        controls.Fade(LobbyPages.PreviousId, LobbyPages.ShowsPrevious(actors.Page) ? 1 : 0);
        controls.Fade(LobbyPages.NextId, LobbyPages.ShowsNext(actors.Page, pages) ? 1 : 0);
        var isLong = LobbyPages.ShowsPageText(actors.Count);
        if (isLong)
            select.SetText("GDR_STA_NAMEPAGE", LobbyPages.PageText(actors.Page, pages));
        controls.Fade(LobbyPages.PageLabelId, isLong ? 1 : 0);
        for (var slot = 0; slot < PerPage; slot++)
        {
            var index = actors.Page * PerPage + slot;
            // On a part-filled last page some slots have no character; the count is tested first
            // so that the list isn't read past its end.
            controls.Fade(LobbyPages.ChangeLabelIds[slot], index < actors.Count && LobbyPages.ShowsChangeLabel(actors.All[index].Character.Name) ? 1 : 0);
        }
    }

    void TurnPage(int by)
    {
        if (mode != Mode.Overview || work.Busy)
            return;
        // Only the sign of by counts: any negative number goes one page back, 0 or more one page
        // on.
        actors.GoToPage(by < 0 ? LobbyPages.Previous(actors.Page) : LobbyPages.Next(actors.Page, LobbyPages.PageCount(actors.Count)));
        PlaceChangeLabels();
        ShowPageControls();
    }

    void ShowCard(bool on)
    {
        var character = on ? Chosen : null;
        if (on && passcode.IsEnabled)
            controls.SetText(StartButton, context.Text("UIO_SELCHAR_CTL_START", "Start"));
        controls.Fade(InfoCard, on ? 1 : 0);
        controls.Fade(OverviewButton, on ? 1 : 0);
        // With no character both tests fail, so this loop and the next hide all four controls;
        // otherwise one pair shows, depending on whether a deletion is reserved.
        foreach (var id in (ReadOnlySpan<int>)[StartButton, DeleteButton])
            controls.Fade(id, character is { IsDeleting: false } ? 1 : 0);
        foreach (var id in (ReadOnlySpan<int>)[RestoreButton, RemainBox])
            controls.Fade(id, character is { IsDeleting: true } ? 1 : 0);
        if (character == null)
            return;
        info?.SetText("GDR_STA_NAME", character.Name);
        LobbyControls.Gauge(info?["GDR_GAU_HP"], LobbyProtocol.VitalGauge(character.Hp, character.Strength));
        LobbyControls.Gauge(info?["GDR_GAU_MP"], LobbyProtocol.VitalGauge(character.Mp, character.Intellect));
        // The invariant culture keeps the decimal sign the same whatever the device's language.
        info?.SetText("GDR_STA_EXP",
            LobbyProtocol.ExpPercent(context.Data?.Levels, character.Level, character.Exp).ToString(LobbyProtocol.ExpFormat, CultureInfo.InvariantCulture) + "%");
        info?.SetText("GDR_STA_SP", $"{character.StatPoints}");
        info?.SetText("GDR_STA_LEVEL", $"{character.Level}");
        if (!character.IsDeleting)
            return;
        deletion.ShowRemaining(character);
        messages.Tell(context.Text("UIO_STT_CHAR_DEL_WAITING", "The character's deletion is reserved."));
    }

    void OnCreate()
    {
        if (work.Busy || work.IsLocked || mode is not (Mode.Entering or Mode.Overview))
            return;
        var settings = Login?.Settings;
        var most = BrenxSwitches.MaxCharacters(settings);
        // With a limit of 3, a third character can still be made from 2, but at 3 the player gets
        // the message and nothing else changes.
        if (actors.Count >= most)
        {
            messages.Tell(LobbyText.Format(context.Text("UIO_MSG_ERROR_CHARACTER_OVER_3", "A maximum of %d characters can be created."), most));
            return;
        }
        // Where one race alone is allowed there is nothing to choose, so the flight to the idols
        // is skipped.
        switch (BrenxSwitches.RaceRestriction(settings))
        {
            case BrenxSwitches.RaceChinaOnly:
                Create(SelectRaces.China);
                return;
            case BrenxSwitches.RaceEuropeOnly:
                Create(SelectRaces.Europe);
                return;
        }
        controls.Fade(OverviewTitle, 0, (float)LobbySelectScene.RegionSelectSeconds);
        LobbyFader.Of(controls[RegionTitle])?.FadeFromTo(0, 1, (float)LobbySelectScene.RegionSelectSeconds, 0);
        SetOverviewButtons(false, keepPageText: true);
        controls.Fade(CancelRegionButton, 1);
        mode = Mode.ToRegion;
        // Idols can be chosen only after arrival, though OnCancelRegion already works during the
        // flight.
        flight.Fly(scene.RegionKeys(back: false), () =>
        {
            mode = Mode.Region;
            races.Open();
        });
    }

    /// <summary>Tells of a race; a second time it begins a character of it.</summary>
    void ChooseRace(int race)
    {
        if (mode != Mode.Region || work.Busy)
            return;
        // A tap on the other idol moves the choice there, so a character begins only when the same
        // race is tapped twice running.
        if (races.Chosen == race)
            Create(race);
        else
            races.Choose(race);
    }

    /// <summary>
    /// Mode.Leaving and Busy shut out further input before the loading pictures appear; Hand takes
    /// both back if the request throws. China goes out as 0, Europe as 1.
    /// </summary>
    void Create(int race)
    {
        mode = Mode.Leaving;
        work.Busy = true;
        foreach (var id in (ReadOnlySpan<int>)[race == SelectRaces.China ? LoadingChina : LoadingEurope, LoadingFrame, LoadingText, LoadingGauge])
            controls.Set(id, 1);
        LobbyControls.Gauge(controls[LoadingGauge], 0);
        Hand(() => CreateRequested?.Invoke(race == SelectRaces.China ? 0 : 1));
    }

    void OnCancelRegion()
    {
        if (work.Busy || mode is not (Mode.ToRegion or Mode.Region))
            return;
        races.Close();
        controls.Fade(CancelRegionButton, 0);
        controls.Fade(RegionTitle, 0, TitleBackSeconds);
        controls.Fade(OverviewTitle, 1, TitleBackSeconds);
        mode = Mode.FromRegion;
        flight.Fly(scene.RegionKeys(back: true), () =>
        {
            races.ShowLizard(false);
            ShowOverview();
        });
    }

    /// <summary>His card's buttons count while the camera still flies to him, unless a name must change first.</summary>
    bool CardCounts => mode == Mode.Selected || mode == Mode.Zooming && Chosen is { } flownTo && LobbyUnity.RenameMode(flownTo) == 0;

    void OnDelete()
    {
        if (!work.Busy && CardCounts && Chosen is { } character)
            deletion.AskToDelete(character);
    }

    void OnRestore()
    {
        if (!work.Busy && CardCounts && Chosen is { } character)
            deletion.Ask(character);
    }

    void OnBack()
    {
        if (!work.IsFree || mode is not (Mode.Entering or Mode.Overview))
            return;
        // Set before Hand, which clears it on failure; the other way round a failed leave would
        // keep the screen busy.
        work.Busy = true;
        Hand(BackToTitle);
    }

    void OnBackToOverview()
    {
        // The or joins the two modes into one pattern, so IsFree is required for both.
        if (work.IsFree && mode is Mode.Zooming or Mode.Selected)
            ReturnToOverview();
    }

    /// <summary>Lets the game go on with another screen; this one stays usable if that fails.</summary>
    void Hand(Action? next)
    {
        try
        {
            next?.Invoke();
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] the characters' screen could not be left", failure);
            work.Busy = false;
            // OnBack doesn't change the mode, so freeing the work is enough there. Create has set
            // Leaving and shown the loading pictures, so these are hidden and the camera is put
            // back at the overview.
            if (mode != Mode.Leaving)
                return;
            foreach (var id in (ReadOnlySpan<int>)[LoadingChina, LoadingEurope, LoadingFrame, LoadingText, LoadingGauge])
                controls.Set(id, 0);
            flight.Fly([scene.Overview(0)], null);
            ShowOverview();
        }
    }
}
