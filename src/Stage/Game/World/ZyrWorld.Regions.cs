using ZyrMobile.Data;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// The land around me, and the models of those who stand there.
public sealed partial class ZyrWorld
{
    void StreamRegions(bool force = false)
    {
    }

    /// <summary>Gives their models to those whose files have been read.</summary>
    void AttachPendingModels()
    {
    }

    static ZyrModel? MissingModel() => null;
    ZyrEntity? CreateActor(uint refObjId, SpawnKind kind, string? name, string? tag, IReadOnlyCollection<uint>? equipment,
        IReadOnlyCollection<uint>? avatars, IReadOnlyDictionary<uint, byte>? plus) => null;

    /// <summary>Gives somebody another body.</summary>
    bool ChangeEntityModel(uint uid, uint refObjId, IReadOnlyCollection<uint> items) => false;

    public void OnLowMemory()
    {
    }
}
