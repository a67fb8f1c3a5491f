/*
 * Draws the berserk gauge from orbs, flames, a face and a glow, and sends the request to go
 * berserk. SetPoints shows the filled orbs and offers the face button at a full gauge; Start
 * lights everything, and Tick then consumes one orb and flame per step until the last one, or End,
 * finishes the burn. The flags isBurning and isSpent keep a report of zero points from cutting
 * that animation short. Fading is left to the nested Part, which needs Tick to be called
 * regularly.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// The berserk bar around the player's face: five orbs that fill, a face to go berserk by when all are there, and flames
/// that consume them while the rage lasts.
/// </summary>
sealed class MiniInfoBerserk
{
    const int Count = StateProtocol.MaxVuve, FirstOrb = 7, FirstFlame = 40, FaceId = 45, GlowId = 46;
    const float FlameFadeSeconds = 1, FaceFadeSeconds = 3;
    const string Pictures = @"interface\playerminiinfo\pmi_jahwan", BluePictures = Pictures + "_02";

    readonly Part[] orbs, flames;
    readonly Part face, glow;
    readonly SpritePicture faceArt;
    readonly int[] flameFrames = new int[Count];
    // Spent points burn, fade and hide by themselves.
    bool isChosen, isBurning, isSpent;
    /// <summary>
    /// Index of the next orb and flame to be consumed; it reaches Count when the burn is over.
    /// </summary>
    int burnt;
    double stepSeconds, nextStep, nextFrame;

    public MiniInfoBerserk(PcWindow window, UiRect portrait)
    {
        // An id that the window lacks gives a Part without a picture, whose calls then change
        // nothing on screen.
        orbs = [.. Enumerable.Range(FirstOrb, Count).Select(PartOf)];
        flames = [.. Enumerable.Range(FirstFlame, Count).Select(PartOf)];
        (face, glow) = (PartOf(FaceId), PartOf(GlowId));

        var button = ZyrUi.Fill(ZyrUi.Rect(portrait, "Berserk face button"));
        faceArt = button.Owner.Add<SpritePicture>();
        button.Owner.Add<MiniInfoRoundHit>();
        FaceButton = button.Owner.Add<Button>(made => (made.Target, made.Transition) = (faceArt, Transition.SpriteSwap));
        button.Owner.ActiveSelf = false;
        // Comes last, because it writes to the parts, faceArt and FaceButton, which must exist by
        // then.
        SetPictures(Pictures);

        Part PartOf(int id) => new(window.ById.GetValueOrDefault(id));
    }

    /// <summary>Shows only while the bar is full.</summary>
    public Button FaceButton { get; }

    public void SetPoints(int points)
    {
        points = Math.Clamp(points, 0, Count);
        FaceButton.Owner.ActiveSelf = points == Count;
        // Zero points after Start are the ones being burnt, so flames and fades run on. Any other
        // count ends the burn at once and redraws the orbs.
        if (points == 0 && isSpent)
            return;
        StopBurning();
        // Orbs fill from the end of the array: with five orbs and two points, those at 3 and 4
        // show.
        for (var i = 0; i < Count; i++)
            orbs[i].Show(i >= Count - points);
    }

    /// <summary>Chooses once, by the player's berserk title.</summary>
    public void ChoosePictures(byte vuveLevel)
    {
        if (isChosen)
            return;
        // Set even for level 0, so the first call decides and a later level changes nothing.
        isChosen = true;
        if (vuveLevel != 0)
            SetPictures(BluePictures);
    }

    public void Start(long stepMs)
    {
        // Hidden before the check below, so a repeated start takes the button away too, though it
        // doesn't restart the burn.
        FaceButton.Owner.ActiveSelf = false;
        if (isBurning)
            return;
        var now = Clock.UnscaledTime;
        (isBurning, isSpent, burnt) = (true, true, 0);
        // A step below one millisecond is replaced by the default one; otherwise each Tick would
        // consume an orb.
        stepSeconds = (stepMs < 1 ? BerserkTime.StepMs(0, 0) : stepMs) / 1000d;
        (nextStep, nextFrame) = (now + stepSeconds, now + HudRules.FlameFrameMs / 1000d);
        for (var i = 0; i < Count; i++)
        {
            orbs[i].Show(true);
            // A random first frame for each flame keeps them from flickering in step.
            ShowFlame(i, Random.Shared.Next(HudRules.FlameFrames));
            flames[i].Fade(0, 1, FlameFadeSeconds, now);
        }
        face.Fade(0, 1, FaceFadeSeconds, now);
        glow.Fade(0, 1, FaceFadeSeconds, now);
    }

    /// <summary>The rage is over: what has not burnt yet goes at once.</summary>
    public void End()
    {
        // Each pass raises burnt, and the pass that reaches Count clears isBurning, which ends the
        // loop. Nothing happens when no burn is running.
        while (isBurning)
            Consume(Clock.UnscaledTime);
    }

    /// <summary>
    /// The time must come from Clock.UnscaledTime, as Start and End set their times by that clock.
    /// </summary>
    public void Tick(double now)
    {
        if (isBurning && now >= nextFrame)
        {
            nextFrame = now + HudRules.FlameFrameMs / 1000d;
            for (var i = 0; i < Count; i++)
                ShowFlame(i, (flameFrames[i] + 1) % HudRules.FlameFrames);
        }
        if (isBurning && now >= nextStep)
            Consume(now);
        foreach (var orb in orbs)
            orb.Tick(now);
        foreach (var flame in flames)
            flame.Tick(now);
        face.Tick(now);
        glow.Tick(now);
    }

    void Consume(double now)
    {
        // Counted from now rather than from the time that was due, so a late frame delays the
        // remaining steps instead of consuming several orbs in a row.
        nextStep = now + stepSeconds;
        orbs[burnt].Fade(1, 0, FlameFadeSeconds, now);
        flames[burnt].Fade(1, 0, FlameFadeSeconds, now);
        if (++burnt < Count)
            return;
        // After the last orb, orbs and flames hide at once, which also ends fades still running on
        // them; face and glow fade out more slowly. The flag isSpent stays set, so a later report
        // of zero points doesn't cut those fades off.
        isBurning = false;
        for (var i = 0; i < Count; i++)
        {
            orbs[i].Show(false);
            flames[i].Show(false);
        }
        face.Fade(1, 0, FaceFadeSeconds, now);
        glow.Fade(1, 0, FaceFadeSeconds, now);
    }

    void StopBurning()
    {
        isBurning = isSpent = false;
        foreach (var flame in flames)
            flame.Show(false);
        face.Show(false);
        glow.Show(false);
    }

    void SetPictures(string stem)
    {
        foreach (var orb in orbs)
            orb.SetPicture(stem + ".ddj");
        foreach (var flame in flames)
            flame.SetPicture(stem + "_burn.ddj");
        face.SetPicture(stem + "_face.ddj");
        glow.SetPicture(stem + "_glow.ddj");
        // Without a normal sprite in this set, the button keeps the sprites it had.
        if (ZyrUiTextures.Sprite(stem + "_button.ddj") is { } normal)
            (faceArt.Sprite, FaceButton.StateSprites) = (normal,
                new(ZyrUiTextures.Sprite(stem + "_focus.ddj"), ZyrUiTextures.Sprite(stem + "_press.ddj"), null, null));
        // A picture without a sprite is made transparent, so that no blank square covers the
        // portrait.
        faceArt.Color = faceArt.Sprite == null ? default : Vector4.One;
    }

    void ShowFlame(int index, int frame)
    {
        // Stored before the picture is checked, so the frame count goes on even while a flame has
        // no texture.
        flameFrames[index] = frame;
        if (flames[index].Picture is not { Texture: { } sheet } picture)
            return;
        float width = HudRules.FlameCellWidth / (float)sheet.Width, height = HudRules.FlameCellHeight / (float)sheet.Height;
        // Frames run along the rows from the top left. On a sheet four cells wide, frame 5 is row
        // 1, column 1. The part is measured from the bottom, hence 1 - (row + 1) * height. Max
        // avoids a division by zero on a sheet narrower than one cell.
        var (row, column) = Math.DivRem(frame, Math.Max(1, sheet.Width / HudRules.FlameCellWidth));
        picture.Part = new(column * width, 1 - (row + 1) * height, width, height);
    }

    /// <summary>A picture of the bar that fades in and out; without a control it does nothing.</summary>
    sealed class Part(UiRect? control)
    {
        float from, to, seconds;
        double began;
        bool isFading;

        public Picture? Picture { get; } = control == null ? null : control.Owner.Get<Picture>() ?? control.Owner.Add<Picture>();

        public void SetPicture(string ddj)
        {
            if (Picture == null)
                return;
            Picture.TakesTouches = false;
            // A missing texture keeps the earlier one; a picture that has had none at all is
            // switched off.
            Picture.Texture = ZyrUiTextures.Get(ddj) ?? Picture.Texture;
            Picture.IsEnabled = Picture.Texture != null;
        }

        public void Show(bool on)
        {
            // Showing or hiding cancels a running fade and restores full alpha, so no half-faded
            // state is left for the next use.
            isFading = false;
            SetAlpha(1);
            if (Picture != null)
                Picture.Owner.ActiveSelf = on;
        }

        /// <summary>One that has faded away hides.</summary>
        public void Fade(float from, float to, float seconds, double now)
        {
            // Must come first, since Show clears isFading and sets the alpha to 1; the start value
            // is applied afterwards.
            Show(true);
            (this.from, this.to, this.seconds, began, isFading) = (from, to, seconds, now, true);
            SetAlpha(from);
        }

        public void Tick(double now)
        {
            if (!isFading)
                return;
            // Half way through a fade from 0 to 1 over 3 seconds, at 1.5 seconds, the alpha is
            // 0.5. At the end Show takes over: a target of 0 hides the picture, and a higher one
            // leaves it at full alpha.
            var done = (float)Math.Clamp((now - began) / seconds, 0, 1);
            if (done < 1)
                SetAlpha(from + done * (to - from));
            else
                Show(to > 0);
        }

        void SetAlpha(float alpha)
        {
            if (Picture != null)
                Picture.Color = Picture.Color with { W = alpha };
        }
    }
}

public sealed partial class MiniInfoController
{
    /// <summary>What a tap on the full gauge does, and the key for rage.</summary>
    public static void RequestBerserk()
    {
        // Sends nothing without a controller, a world, the player's own character or a full gauge.
        // The gauge itself isn't touched here; it changes through SetPoints and Start.
        if (current is { World: { Me: not null } world, vuve.Shown: >= StateProtocol.MaxVuve })
            world.Send(StateProtocol.Berserk());
    }
}
