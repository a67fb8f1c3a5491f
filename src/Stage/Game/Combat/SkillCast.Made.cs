using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// What a cast makes, and the weapon that it hides until that is gone.
public sealed partial class SkillCast
{
    public const int MaxPendingWeapons = 256, MaxPlayOutSeconds = 30;

    static readonly List<PendingWeapon> PendingWeapons = [];

    /// <summary>Gives weapons back whose effects are over. Runs once a frame, before the casts.</summary>
    public static void TickPendingWeapons()
    {
        for (var i = PendingWeapons.Count - 1; i >= 0; i--)
        {
            var waiting = PendingWeapons[i];
            if (Clock.Time < waiting.Until && waiting.Effects.Exists(static effect => effect.Lives()))
                continue;
            PendingWeapons.RemoveAt(i);
            GiveWeaponBack(waiting.Caster);
        }
    }

    public static void DropPendingWeapons()
    {
        foreach (var waiting in PendingWeapons)
            GiveWeaponBack(waiting.Caster);
        PendingWeapons.Clear();
    }

    static void GiveWeaponBack(ZyrEntity? caster)
    {
        if (!caster.Lives() || !caster.Model.Lives())
            return;
        caster.Model.ShowWeapon(true);
        caster.ApplyDevilWeapon();
    }

    void HideWeapon()
    {
        if (Set!.HideWeapon == HidesWeapon && caster?.Model is { Gone: false } model)
            PutWeaponAway(model);
    }

    /// <summary>From now on this cast gives it back, and no earlier one.</summary>
    void PutWeaponAway(ZyrModel model)
    {
        model.ShowWeapon(false);
        weaponHidden = true;
        PendingWeapons.RemoveAll(waiting => waiting.Caster == caster);
    }

    void EndEffects()
    {
        List<ZyrEffect>? playingOut = null;
        foreach (var each in made)
            if (dropping)
                each.Drop();
            else
            {
                each.Release();
                if (each.Effect.Lives())
                    (playingOut ??= []).Add(each.Effect);
            }
        made.Clear();
        if (caster?.Model is not { Gone: false } model)
            return;
        if (dropping)
            ZyrWeaponTrail.Cut(model);
        else
            ZyrWeaponTrail.End(model);
        if (!weaponHidden)
            return;
        weaponHidden = false;
        if (playingOut == null || PendingWeapons.Count >= MaxPendingWeapons)
            GiveWeaponBack(caster);
        else
            PendingWeapons.Add(new(caster, playingOut, Clock.Time + MaxPlayOutSeconds));
    }

    /// <summary>An effect or model that a later step of the cast takes up by its number.</summary>
    public readonly record struct Tagged(byte Id, ZyrEffect? Effect, SceneObject? Model)
    {
        /// <summary>Lets the effect run out.</summary>
        public void Release()
        {
            if (Effect.Lives())
                Effect.Stop();
            if (Model.Lives())
                Model.Destroy();
        }

        public void Drop()
        {
            if (Effect.Lives())
                Effect.Owner.Destroy();
            if (Model.Lives())
                Model.Destroy();
        }
    }

    readonly record struct PendingWeapon(ZyrEntity Caster, List<ZyrEffect> Effects, double Until);
}
