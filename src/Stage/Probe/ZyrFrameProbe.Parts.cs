namespace ZyrMobile.Stage;

public static partial class ZyrFrameProbe
{
    /// <summary>Work that a frame is made of. A part's time includes that of the parts opened within it.</summary>
    /// <remarks>Compress has no work yet: it waits for devices that don't take the textures as they are packed.</remarks>
    public enum Part
    {
        Packets, Features, Stream, Models, Hud, Environment, TextureRead, Compress, Template, Redress,
        Effect, DieModel, ObjectTemplate, ObjectInstance, Collision, World, WorldLate,
        Entity, EntityLate, Animator, Cloth, ClothSkinned, Equipment, GroundLean, HeadMark,
        YawEase, MotionEffects, Footprints, WeaponTrail, Afterimage, GlowClock, EffectPlay, Nameplates,
        FloatingText, Camera, Drops, Projectiles, Audio, Weather, WaterReflection, BuffBoard, UiSlots,
        UiTextLists, Appear, Knockdown, VuveMover, Rider, MonsterRide, SpawnRead, Spawn, SpawnCreate,
        SpawnModel, SpawnInit, SpawnPick, SpawnLook, SpawnBuffs, SpawnHandlers, Despawn,
        DespawnMiniInfo, DespawnHandlers, DespawnBuffs, DespawnFade,
    }

    /// <summary>Steps of building a model. A step's time leaves out that of the steps within it.</summary>
    /// <remarks>DevLogs waits for lines that only developers want of each model; there are none.</remarks>
    public enum Build
    {
        Other, TemplateBuild, TemplateCopy, Body, Skeletons, Meshes, Renderers, Cloth,
        Materials, Textures, MaterialMods, Dress, Equip, ItemMotions,
        Effects, EffectFiles, ClipFiles, Glow, Occlusion, Install, ModelEffects,
        FirstMotion, ModelReplaced, PickBox, DevLogs,
    }
}
