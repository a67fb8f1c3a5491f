using System.Collections;

namespace ZyrMobile.Stage.Game;

// Hosts the features: one that fails is logged and gone, the others go on.
public sealed partial class ZyrWorld
{
    readonly List<IWorldFeature> features = [];

    /// <summary>The first attached feature of that type.</summary>
    public T? Feature<T>() where T : class, IWorldFeature
    {
        foreach (var feature in features)
            if (feature is T wanted)
                return wanted;
        return null;
    }

    /// <summary>Attaches them over several frames.</summary>
    IEnumerator AttachFeatures()
    {
        yield break;
    }

    void TickFeatures()
    {
    }

    void DetachFeatures()
    {
    }

    void DropPartyFeature()
    {
    }
}
