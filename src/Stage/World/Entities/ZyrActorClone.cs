namespace ZyrMobile.Stage.World;

/// <summary>Tells from which template a model was copied, so that templates in use are kept.</summary>
public sealed class ZyrActorClone : Component
{
    public string Key { get; set; } = "";

    protected override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        Key = ((ZyrActorClone)source).Key;
    }
}
