using ZyrMobile.Formats;

namespace ZyrMobile.Stage.World;

// Emotions such as dancing, and what it does by itself while it stands about.
public sealed partial class ZyrEntity
{
    IdleActions idleActions = new();
    BanAnimation? idleActionClip, emotionClip;
    byte? emotion;

    /// <summary>Shows an emotion if its state allows.</summary>
    public bool Emote(byte emotion, bool casting)
    {
        var states = MotionStates | (IsMoving ? MotionBits.Moving : 0) | (casting ? MotionBits.Attack : 0) |
            (!Dead && !Sitting && !IsDown ? MotionBits.Standing : 0);
        if (!MotionRules.EmotionAllowed(states) || PlayAction(MotionRules.EmotionAnimation(emotion)) is not { } clip)
            return false;
        (emotionClip, this.emotion) = (clip, emotion);
        ArmForEmotion(enter: true, emotion);
        return true;
    }

    public bool PlayIdleAction()
    {
        if (Dead || emotion != null)
            return false;
        var type = IdleActions.Choose(ClientRand.Main.Next());
        idleActionClip = PlayMotion(type, MotionRules.IdleActionBlendMs, MotionRules.IdleActionBlendMs);
        if (idleActionClip == null && type != IdleActions.Usual)
            idleActionClip = PlayMotion(IdleActions.Usual, MotionRules.IdleActionBlendMs, MotionRules.IdleActionBlendMs);
        return idleActionClip != null;
    }

    void LeaveEmotion()
    {
        if (emotion is not { } left)
            return;
        StopMotion(emotionClip, Blend);
        (emotion, emotionClip) = (null, null);
        ArmForEmotion(enter: false, left);
    }

    void ArmForEmotion(bool enter, byte emotion)
    {
        if (EmotionWeapon.Apply(enter, emotion, DevilForm, out var show) && Model.Lives())
            Model.ShowWeapon(show);
    }

    void LeaveIdleAction(bool interrupted)
    {
        StopMotion(idleActionClip, interrupted ? 0 : Blend);
        idleActionClip = null;
    }

    void EndEmotion()
    {
        var wasAction = emotionClip == actionClip && actionUntil > 0;
        LeaveEmotion();
        if (wasAction)
            ActionEnded();
    }
}
