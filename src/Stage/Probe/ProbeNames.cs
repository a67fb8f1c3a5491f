namespace ZyrMobile.Stage;

/// <summary>What the log calls the parts of a frame and the steps of building a model, in their order.</summary>
static class ProbeNames
{
    public static readonly string[] Parts =
    [
        "packets", "features", "stream", "models", "hud", "environment", "texture reads", "compress", "templates", "redress",
        "effects", "die models", "object templates", "object instances", "collision", "world update", "world late update",
        "entity update", "entity late update", "animators", "cloth", "skinned cloth", "equipment", "ground lean", "head marks",
        "yaw ease", "motion effects", "footprints", "weapon trails", "afterimages", "glow clocks", "effect play", "nameplates",
        "floating texts", "camera", "drop items", "projectiles", "audio", "weather", "water reflection", "buff board", "ui slots",
        "ui text lists", "appear", "knockdown", "vuve mover", "riders", "monster rides", "spawn read", "spawn", "spawn create",
        "spawn model", "spawn init", "spawn pick box", "spawn look", "spawn buffs", "spawn handlers", "despawn",
        "despawn mini info", "despawn handlers", "despawn buffs", "despawn fade",
    ];

    public static readonly string[] Builds =
    [
        "other", "template build", "template copy", "body", "skeletons", "meshes (first use)", "renderers", "cloth",
        "materials (first use)", "textures (first use)", "material mods (first use)", "dress rules", "equip", "item motions",
        "effects", "effect files (first use)", "clip files (first use)", "+N glow", "occlusion", "install", "model effects",
        "first motion", "model replaced handlers", "pick box", "dev logs",
    ];
}
