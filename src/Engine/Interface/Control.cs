/*
 * Works out which of five states something usable is in and shows it on a target graphic, as
 * another sprite or as a tint. Pointer and selection calls go through Change, which acts only on a
 * new state and lets a tint fade. New looks, Interactable, enabling and disabling go through
 * RefreshState, which shows the state again at once. Fades under way sit in one static list that
 * StepFades moves on, so without its call in each frame they stand still.
 */
using System.Numerics;

namespace ZyrMobile.Engine.Interface;

public enum ControlState { Normal, Highlighted, Pressed, Selected, Disabled }

/// <summary>How a control shows its state on its picture.</summary>
public enum Transition { None, Tint, SpriteSwap }

/// <summary>What the picture's colour is multiplied with in each state.</summary>
public readonly record struct StateColors(Vector4 Normal, Vector4 Highlighted, Vector4 Pressed, Vector4 Selected, Vector4 Disabled)
{
    public static readonly StateColors Default = new(Vector4.One, new(0.96f, 0.96f, 0.96f, 1), new(0.78f, 0.78f, 0.78f, 1),
        new(0.96f, 0.96f, 0.96f, 1), new(0.78f, 0.78f, 0.78f, 0.5f));
}

/// <summary>The pictures of the states; a missing one keeps the base.</summary>
public readonly record struct StateSprites(Sprite? Highlighted, Sprite? Pressed, Sprite? Selected, Sprite? Disabled);

/// <summary>Something the player uses. A tapped control stays selected until something else is.</summary>
public abstract class Control : Component, IPointerDown, IPointerUp, IPointerEnter, IPointerExit, ISelection
{
    const float FadeSeconds = 0.05f;

    static readonly List<Control> fading = [];

    bool interactable = true;
    bool isOver, isPressed, staysPressed;
    Transition transition = Transition.Tint;
    StateColors colors = StateColors.Default;
    StateSprites sprites;
    Graphic? target;
    Vector4 fadeFrom, fadeTo;
    float faded = 1;

    /// <summary>Whether the player can use it, as far as it is its own choice.</summary>
    public bool Interactable
    {
        get => interactable;
        set
        {
            if (interactable == value)
                return;
            interactable = value;
            if (!value && UiInput.Selected == Owner)
                UiInput.Select(null);
            RefreshState();
        }
    }

    /// <summary>Whether the player can use it now, all groups above considered.</summary>
    public bool IsUsable => Runs && IsAllowed;

    /// <summary>Looks pressed without being touched: what it leads to is open.</summary>
    public bool StaysPressed
    {
        get => staysPressed;
        set
        {
            staysPressed = value;
            Change();
        }
    }

    bool IsAllowed
    {
        get
        {
            if (!interactable)
                return false;
            // Starts at the control's own rectangle; one group that isn't interactable is enough
            // to lock it. Nothing here notices a change of such a group, so RefreshState or Change
            // has to run after it for State to follow.
            for (var rect = Transform as UiRect; rect != null; rect = rect.ParentRect)
                if (rect.Alpha is { Interactable: false })
                    return false;
            return true;
        }
    }

    /// <summary>The graphic that shows the state.</summary>
    public Graphic? Target
    {
        get => target;
        set
        {
            target = value;
            RefreshState();
        }
    }

    public Transition Transition
    {
        get => transition;
        set
        {
            if (transition == value)
                return;
            transition = value;
            // ShowState does nothing for None, so without this reset the last sprite or tint of
            // the old way would stay.
            if (target is SpritePicture picture)
                picture.StateSprite = null;
            if (target != null)
                target.Tint = Vector4.One;
            RefreshState();
        }
    }

    public StateColors StateColors
    {
        get => colors;
        set
        {
            colors = value;
            RefreshState();
        }
    }

    public StateSprites StateSprites
    {
        get => sprites;
        set
        {
            sprites = value;
            RefreshState();
        }
    }

    public ControlState State { get; private set; }

    public virtual void PointerDown(PointerEvent e)
    {
        if (IsUsable && !UiInput.LeavesTyping(e))
            UiInput.Select(Owner);
        // Noted even when the control can't be used: Current puts Disabled first, so the press
        // shows only once the control is allowed again.
        isPressed = true;
        Change();
    }

    public virtual void PointerUp(PointerEvent e)
    {
        isPressed = false;
        Change();
    }

    public virtual void PointerEnter(PointerEvent e)
    {
        isOver = true;
        Change();
    }

    public virtual void PointerExit(PointerEvent e)
    {
        isOver = false;
        Change();
    }

    /// <summary>
    /// Current reads UiInput.Selected, so that must have changed before these are called. An
    /// override has to call the base, or the look lags behind.
    /// </summary>
    public virtual void Selected() => Change();
    public virtual void Deselected() => Change();

    /// <summary>Shows a state on the target; at once, or faded where the state changed by use.</summary>
    protected virtual void ShowState(ControlState state, bool atOnce)
    {
        if (target == null)
            return;
        // Normal has no sprite of its own, and null brings back the base picture. With SpriteSwap,
        // a target that is no SpritePicture shows nothing of the state.
        if (transition == Transition.SpriteSwap && target is SpritePicture picture)
            picture.StateSprite = state switch
            {
                ControlState.Highlighted => sprites.Highlighted,
                ControlState.Pressed => sprites.Pressed,
                ControlState.Selected => sprites.Selected,
                ControlState.Disabled => sprites.Disabled,
                _ => null,
            };
        else if (transition == Transition.Tint)
            Fade(state switch
            {
                ControlState.Highlighted => colors.Highlighted,
                ControlState.Pressed => colors.Pressed,
                ControlState.Selected => colors.Selected,
                ControlState.Disabled => colors.Disabled,
                _ => colors.Normal,
            }, atOnce);
    }

    protected override void Enabled() => RefreshState();

    protected override void Disabled()
    {
        (isOver, isPressed) = (false, false);
        if (UiInput.Selected == Owner)
            UiInput.Select(null);
        // Current doesn't look at Runs, so with the flags cleared an allowed control rests at
        // Normal, or at Pressed with StaysPressed, and doesn't come back highlighted.
        RefreshState();
    }

    protected internal override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        var from = (Control)source;
        (interactable, staysPressed, transition, colors, sprites) = (from.interactable, from.staysPressed, from.transition, from.colors, from.sprites);
        // Goes through the map, unlike the plain settings above, as it refers to another
        // component. Touches and fades under way are not taken over.
        target = map.Of(from.target);
    }

    internal void RefreshState()
    {
        State = Current();
        ShowState(State, atOnce: true);
    }

    /// <summary>Moves all tints on by a frame.</summary>
    internal static void StepFades(float seconds)
    {
        // Backwards, so that RemoveAt makes the loop skip none.
        for (var i = fading.Count - 1; i >= 0; i--)
        {
            var control = fading[i];
            // With frames of 0.02 s this goes 0.4, 0.8, 1, so a fade takes three of them.
            control.faded = Math.Min(1, control.faded + seconds / FadeSeconds);
            // A control or target that is gone ends the fade, so that the static list doesn't hold
            // on to it.
            if (control.target is { Gone: false } target && !control.Gone)
                target.Tint = Vector4.Lerp(control.fadeFrom, control.fadeTo, control.faded);
            else
                control.faded = 1;
            if (control.faded >= 1)
                fading.RemoveAt(i);
        }
    }

    void Change()
    {
        var now = Current();
        if (now == State)
            return;
        State = now;
        ShowState(now, atOnce: false);
    }

    /// <summary>
    /// The first match wins: a tapped control still under the pointer goes from Pressed to
    /// Selected, not to Highlighted, and a locked one is Disabled even while held.
    /// </summary>
    ControlState Current() => !IsAllowed ? ControlState.Disabled
        : isPressed || staysPressed ? ControlState.Pressed
        : UiInput.Selected == Owner ? ControlState.Selected
        : isOver ? ControlState.Highlighted
        : ControlState.Normal;

    void Fade(Vector4 color, bool atOnce)
    {
        // Below 1 the control is in the list already and isn't added again. The new fade starts
        // from the tint shown now, so a change halfway through makes no jump.
        var isFading = faded < 1;
        (fadeFrom, fadeTo) = (target!.Tint, color);
        faded = atOnce ? 1 : 0;
        if (atOnce)
            target.Tint = color;
        else if (!isFading)
            fading.Add(this);
    }
}
