/*
 * Puts the account's characters into the selection scene and lets the player point at them, tap
 * them and fly to them. ShowCharacters makes an Actor for each at once and then builds the models
 * one a frame, so the rest must cope with an actor that has no model yet. StepActors moves fades,
 * motions and name labels on each frame. Select and ReturnToOverview start camera flights and set
 * the mode, by which other steps know whether the camera has arrived. An actor's index in the list
 * gives its page, and selected and hovered are such indices too, so they must be reset when the
 * list is refilled.
 */
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game.Lobby;

// Those who stand in the scene: their models, their names, and whom the pointer or a tap means.
public sealed partial class CharacterSelectScreen
{
    const uint SitDown = 13, Seated = 14, StandUp = 15;
    /// <summary>
    /// Upper limit for the full diagonal of a mesh's box; larger ones don't count toward the tap
    /// box.
    /// </summary>
    const float LargestPart = 60;

    /// <summary>
    /// Least tap box, relative to the feet, as centre and half sizes: 8 wide and deep, and from 0
    /// to 18 high.
    /// </summary>
    static readonly Bounds body = new(new(0, 9, 0), new(4, 9, 4));
    static readonly Vector3 largestBody = new(5, 15, 5);

    readonly List<Actor> actors = [];
    UiRect names = null!;
    int hovered = -1;
    /// <summary>
    /// A step asked for while the camera was still flying, run on arrival. It is dropped when
    /// another character is chosen or the camera goes back.
    /// </summary>
    Action? whenThere;

    /// <summary>The latest build; earlier ones end at their next step.</summary>
    int generation;

    void BuildCharacters()
    {
        // The build isn't awaited, but it runs up to its first await within this call, so the list
        // of actors is already the new one on return. The stage gets the task to wait for before
        // it sweeps.
        var built = ShowCharacters();
        context.Stage?.SweepAfter(built);
    }

    async Task ShowCharacters()
    {
        // A new call makes all earlier ones stale. They notice it in the loop below, before they
        // could build a model for an actor that was released here.
        var build = ++generation;
        // Must come before the actors are released, while the choice still stands for one of them.
        if (selected >= 0)
            ReturnToOverview();
        ReleaseActors();
        (hovered, page) = (-1, 0);
        RestartDeleteClock();
        var characters = LobbyPages.Order(Login?.Characters?.Characters);
        var places = scene.Places(Math.Min(characters.Count, MaxBuiltCharacters), PerPage);
        var data = context.Data;
        for (var i = 0; i < places.Length; i++)
            actors.Add(new(characters[i], places[i], LobbyCreateCatalog.IsFemaleCode(data?.GetObject(characters[i].RefObjId)?.CodeName)));
        // In the other modes a flight to the overview may be under way, and that calls
        // ShowOverview when it ends.
        if (mode == Mode.Overview)
            ShowOverview();
        if (data == null)
            return;

        try
        {
            // The files of all characters are fetched side by side, so the building below finds
            // them ready instead of reading them one after the other.
            await Task.WhenAll(actors.Select(actor => ZyrActors.PrefetchAsync(
                data, actor.Character.RefObjId, Ids(actor.Character.Equipment), Ids(actor.Character.Avatars))).ToArray());
        }
        catch (Exception failure)
        {
            // Building reads it again, and leaves out whoever can't be built.
            Log.Warning($"[ZyrMobile] prefetch: {failure.Message}");
        }
        // Goes over a copy, because a newer build may empty and refill the list while this one
        // waits for the next frame.
        foreach (var actor in actors.ToArray())
        {
            if (Gone || build != generation)
                return;
            BuildModel(actor);
            // One model a frame spreads the work, so that the screen doesn't stand still until the
            // last one is ready.
            await MainThread.NextFrame();
        }
    }

    static List<uint> Ids(List<LobbyItem> items) => items.ConvertAll(static item => item.RefItemId);

    /// <summary>
    /// Null when no item has a plus. Otherwise looks an item's plus up by its id, the last one that
    /// has any: with two items of id 10, at +0 and +3, the answer is 3.
    /// </summary>
    static Func<uint, byte>? PlusOf(List<LobbyItem> items) => items.Exists(static item => item.Plus != 0)
        ? id => items.FindLast(item => item.RefItemId == id && item.Plus != 0).Plus
        : null;

    /// <summary>
    /// A failure costs only this character its model: it is logged, the actor stays in the list,
    /// and the loop goes on to the next one.
    /// </summary>
    void BuildModel(Actor actor)
    {
        if (context.Stage is not { } stage)
            return;
        var character = actor.Character;
        try
        {
            var model = ZyrActors.BuildCharacter(context.Data!, character.RefObjId, Ids(character.Equipment), Ids(character.Avatars), PlusOf(character.Equipment));
            model.Owner.Name = character.Name;
            model.Owner.Attach(stage.Props);
            PutAt(model, actor.Place, LobbyProtocol.HeightFactor(character.Scale));
            ZyrBodyShape.ApplyVolume(model, character.Scale);
            if (LobbyLamp.IsLit(context.WorldHour))
                LobbyLamp.Shine(model);
            model.Animator?.OnlyWhenVisible = false;
            model.Play(character.IsDeleting ? Seated : ZyrAnimationType.Stand, loop: true);
            // The box is measured in world space, so the model must have its place and volume by
            // now. Take sets the opacity to 0, so FadeIn has to follow it.
            actor.Take(model, BodyBounds(model));
            FadeIn(actor);
            ShowPage();
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] character {character.Name}: {failure.Message}");
        }
    }

    /// <summary>The box in which a tap means this character.</summary>
    static Bounds BodyBounds(ZyrModel model)
    {
        var place = model.Transform.Position;
        // Starts from the usual body at the character's feet and grows by the parts, so a model
        // with no usable mesh can still be tapped.
        var box = body with { Center = body.Center + place };
        foreach (var part in model.BaseParts)
            Take(part);
        foreach (var piece in model.Pieces)
            foreach (var part in piece.Renderers)
                Take(part);
        // Only the height of the grown box's centre is kept; sideways it goes back to the feet, so
        // a long weapon doesn't pull the box away. Half sizes are capped one by one: (7, 9, 4)
        // becomes (5, 9, 4).
        return new(place with { Y = box.Center.Y }, Vector3.Min(box.Extents, largestBody));

        void Take(Renderer? part)
        {
            if (part is not { Gone: false, IsEnabled: true, Mesh: { } mesh })
                return;
            var around = mesh.Bounds.Transform(part.Transform.World);
            // Half sizes of 20 each way have a length of about 34.6, doubled 69.3, and are left
            // out. Such a part would move the centre's height, which the cap on the sizes doesn't
            // hold back.
            if (around.Extents.Length() * 2 < LargestPart)
                box = box.With(around);
        }
    }

    static void Reappear(Actor actor)
    {
        actor.Alpha.Reset(0);
        FadeIn(actor);
    }

    /// <summary>
    /// Who waits to be deleted stops at 204 of 255, about 80 percent, and stays slightly
    /// transparent.
    /// </summary>
    static void FadeIn(Actor actor) => actor.Alpha.Set(actor.Character.IsDeleting ? WaitingOpacity : byte.MaxValue, 1);

    void ReleaseActors()
    {
        foreach (var actor in actors)
            actor.Release();
        actors.Clear();
    }

    void ShowPage()
    {
        for (var i = 0; i < actors.Count; i++)
            if (actors[i].Model.Lives())
                actors[i].Model!.Owner.ActiveSelf = i / PerPage == page;
    }

    void StepActors(float seconds)
    {
        if (mode == Mode.Overview)
            Hover();
        for (var i = 0; i < actors.Count; i++)
        {
            var actor = actors[i];
            // The step comes before the label, which is then drawn with the opacity of this frame.
            actor.Step(seconds);
            PlaceName(i, actor);
        }
    }

    /// <summary>Shows the name of whom the pointer is on; on a merged server all names show.</summary>
    void Hover()
    {
        var now = PointerPosition() is { } point ? ActorAt(point, nearest: false) : -1;
        // Asked again each frame, because models arrive one by one. ShowName returns at once for a
        // name that already shows.
        if (isMerged)
            for (var i = page * PerPage; i < Math.Min(actors.Count, (page + 1) * PerPage); i++)
                if (actors[i].Model != null)
                    actors[i].ShowName(true);
        if (now == hovered)
            return;
        // As an unsigned number −1 is larger than any count, so one comparison rules out both
        // "nobody" and an index past the end.
        if (!isMerged && (uint)hovered < (uint)actors.Count)
            actors[hovered].ShowName(false);
        hovered = now;
        if (hovered >= 0)
            actors[hovered].ShowName(true);
    }

    /// <summary>
    /// The first finger counts wherever there is one. Without a finger a phone has no pointer,
    /// while elsewhere the mouse is used.
    /// </summary>
    static Vector2? PointerPosition() => Input.Touches is [var finger, ..] ? finger.Position : EngineHost.Options.Phone ? null : Input.Mouse;

    int ActorAt(Vector2 point, bool nearest)
    {
        if (Camera?.RayAt(point) is not { } ray)
            return -1;
        // Looks only at the current page and at actors with a model. For the pointer the first one
        // hit is enough; a tap goes on to find the one nearest to the camera's ray start.
        var (found, least) = (-1, float.PositiveInfinity);
        for (var i = page * PerPage; i < Math.Min(actors.Count, (page + 1) * PerPage); i++)
            if (actors[i].Model != null && actors[i].Bounds.Distance(ray) is var away && away < least)
            {
                (found, least) = (i, away);
                if (!nearest)
                    break;
            }
        return found;
    }

    void PickCharacter(Vector2 point)
    {
        if (ActorAt(point, nearest: true) is >= 0 and var index)
            Select(index);
    }

    /// <summary>Flies to a character and tells about it.</summary>
    void Select(int index)
    {
        if ((uint)index >= (uint)actors.Count)
            return;
        // Whoever the pointer is on after the way back is named again.
        (selected, hovered) = (index, -1);
        foreach (var each in actors)
            each.ShowName(false);
        // A step that waited for the arrival at another character must not run on this one.
        whenThere = null;
        var (actor, character) = (actors[index], actors[index].Character);
        var face = scene.HeadHeight(LobbyProtocol.HeightFactor(character.Scale), character.IsDeleting, actor.Female);
        mode = Mode.Zooming;
        SetOverviewButtons(false);
        Fly([Current, scene.CloseUp(actor.Place, face)], () =>
        {
            // The mode is set before the waiting step runs, since that step asks IsThere again and
            // would otherwise only queue itself. A character that has to be renamed opens that
            // dialog instead, and the step isn't run.
            mode = Mode.Selected;
            if (LobbyUnity.RenameMode(character) is not 0 and var kind)
                OpenRename(character, kind);
            else
                whenThere?.Invoke();
        });
        // The card appears at once, while the camera is still on its way.
        ShowCard(true);
    }

    void ReturnToOverview()
    {
        // What belongs to the chosen character is closed before the choice is cleared and the
        // flight starts.
        ShowCard(false);
        log.Clear();
        if (warningOpen)
            ShowWarning(false);
        if (renameOpen)
            CloseRename();
        (selected, mode, whenThere) = (-1, Mode.Returning, null);
        Fly([Current, scene.Overview(LobbySelectScene.SelectSeconds)], ShowOverview);
    }

    /// <summary>Whether the camera has come to the chosen character. A step for which it is too early follows then.</summary>
    bool IsThere(Action step)
    {
        // A delete button pressed during the flight gets false, is kept, and runs on arrival,
        // where it gets true. Only the last such step is kept, and in the overview or on the way
        // back none is.
        if (mode == Mode.Zooming)
            whenThere = step;
        return mode == Mode.Selected;
    }

    Vector3 FeetOf(Actor actor) => offset + new Vector3(actor.Place.X, actor.Place.Y, actor.Place.Z);

    void PlaceName(int index, Actor actor)
    {
        // No label for whoever is unseen, unnamed, on another page or without a model. A label
        // that was never made needs no hiding.
        if (actor.Alpha.Value == 0 || actor.NameAlpha.Value == 0 || index / PerPage != page || !actor.Model.Lives())
        {
            actor.Label?.Hide();
            return;
        }
        var size = actor.Character.Scale == byte.MaxValue ? 0 : LobbyProtocol.HeightFactor(actor.Character.Scale);
        // The label is made when it is first needed. If the point can't be projected to the screen
        // it is hidden and kept for later.
        if (ProjectToUi(FeetOf(actor) + new Vector3(0, size * (actor.Female ? LobbyNameLabel.AboveWoman : LobbyNameLabel.AboveMan), 0), out var at))
            (actor.Label ??= new(names, actor.Character.Name)).Show(at.X, at.Y, actor.NameAlpha.Value, layout.Scale);
        else
            actor.Label?.Hide();
    }

    /// <summary>A character in the scene. Its model comes later, or never when it can't be built.</summary>
    sealed class Actor(LobbyCharacter character, LobbyScenePlace place, bool female)
    {
        const float NameSeconds = 0.5f;

        LobbyModelAlpha? fade;
        bool namesItself;

        /// <summary>When the motion below follows a one-shot one; −1 when none does.</summary>
        double nextAt = -1;
        uint next;

        public LobbyCharacter Character { get; set; } = character;
        public LobbyScenePlace Place => place;
        public bool Female => female;
        public ZyrModel? Model { get; private set; }

        /// <summary>Where a tap means it, in the world.</summary>
        public Bounds Bounds { get; private set; }
        public LobbyBlendByte Alpha { get; } = new();
        public LobbyBlendByte NameAlpha { get; } = new();
        public LobbyNameLabel? Label { get; set; }

        /// <summary>
        /// Leaves the model invisible, with the fade applied at once, so that it isn't seen solid
        /// for a frame before its fade begins.
        /// </summary>
        public void Take(ZyrModel model, Bounds bounds)
        {
            (Model, Bounds, fade) = (model, bounds, new(model));
            Alpha.Reset(0);
            NameAlpha.Reset(0);
            fade.Apply(0);
        }

        public void Step(float seconds)
        {
            Alpha.Advance(seconds);
            NameAlpha.Advance(seconds);
            if (!Model.Lives())
                return;
            // The one-shot motion is over, so the looping one takes its place; the time is cleared
            // first so that it starts only once.
            if (nextAt >= 0 && Clock.UnscaledTime >= nextAt)
            {
                nextAt = -1;
                Model.Play(next, loop: true);
            }
            // The fade is there whenever a model is, as Take sets both together.
            fade!.Apply(Alpha.Value);
            // An invisible model holds its pose until it begins to appear.
            Model.Animator?.Speed = Alpha.Value > 0 ? 1 : 0;
        }

        public void ShowName(bool show)
        {
            if (show == namesItself)
                return;
            namesItself = show;
            var target = show ? byte.MaxValue : (byte)0;
            // Time goes with the distance still to cover, so a fade turned round midway keeps its
            // speed: from 102 up to 255 is 153 / 255 × 0.5 = 0.3 seconds.
            NameAlpha.Set(target, Math.Abs(target - NameAlpha.Value) / 255f * NameSeconds);
        }

        /// <summary>Sits down or stands up, and stays so.</summary>
        public void Turn(bool sitsDown)
        {
            var (once, loop) = sitsDown ? (SitDown, Seated) : (StandUp, ZyrAnimationType.Stand);
            // Forgets what an earlier turn had planned, which would otherwise cut into this one.
            nextAt = -1;
            if (!Model.Lives())
                return;
            // A clip of 2400 ms lets the loop follow after 2.4 seconds, and never sooner than 0.1.
            // When the clip is missing or won't play, the loop starts directly.
            if (Model.FindClip(once, Model.WeaponGroup ?? ZyrModel.DefaultGroup) is { } clip && Model.Play(once, loop: false))
                (nextAt, next) = (Clock.UnscaledTime + Math.Max(clip.DurationMs / 1000.0, 0.1), loop);
            else
                Model.Play(loop, loop: true);
        }

        /// <summary>
        /// Each piece is let go by itself, as an actor may be released before its model or its
        /// label was ever made.
        /// </summary>
        public void Release()
        {
            fade?.Dispose();
            Label?.Destroy();
            if (Model.Lives())
                Model.Owner.Destroy();
        }
    }
}
