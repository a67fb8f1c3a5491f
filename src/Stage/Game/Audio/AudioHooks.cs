using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game.Audio;

/// <summary>How models and effects tell what should be heard.</summary>
public static class AudioHooks
{
    /// <summary>A model's newest motion is another one now, or began again; no clip when none is left.</summary>
    public static event Action<ZyrAnimator, BanAnimation?, bool>? MotionStarted;

    /// <summary>A sound file is to be played at a place in the world.</summary>
    public static event Action<string, Vector3>? SoundWanted;

    public static event Action<ZyrEntity>? Died;

    public static void RaiseDied(ZyrEntity? entity)
    {
        if (entity == null)
            return;
        foreach (var handler in Delegate.EnumerateInvocationList(Died))
            try
            {
                handler(entity);
            }
            catch (Exception failure)
            {
                Log.Error("A handler for deaths failed", failure);
            }
    }

    public static void RaiseSoundWanted(string? file, Vector3 at)
    {
        if (string.IsNullOrEmpty(file))
            return;
        foreach (var handler in Delegate.EnumerateInvocationList(SoundWanted))
            try
            {
                handler(file, at);
            }
            catch (Exception failure)
            {
                Log.Error("A handler for sounds failed", failure);
            }
    }

    public static void RaiseMotionStarted(ZyrAnimator? animator, BanAnimation? clip, bool loop)
    {
        if (animator == null)
            return;
        foreach (var handler in Delegate.EnumerateInvocationList(MotionStarted))
            try
            {
                handler(animator, clip, loop);
            }
            catch (Exception failure)
            {
                Log.Error("A handler for started motions failed", failure);
            }
    }
}
