namespace ZyrMobile.Practice.Play;

/// <summary>
/// A small scene that a person can open and a test can drive: one file each in Scenes, found by its name.
/// </summary>
public abstract class PlayScene
{
    public abstract string Name { get; }

    /// <summary>One line for the list of scenes.</summary>
    public abstract string Shows { get; }

    /// <summary>Frames (60 a second) at which a run with pictures takes one; it ends after the last.</summary>
    public virtual IReadOnlyList<int> Pictures => [30];

    /// <summary>Fills the empty scene before the first frame.</summary>
    public abstract void Build(EngineHost host, PlayOptions options);

    /// <summary>Runs before each frame; moves what is to move in a run with pictures.</summary>
    public virtual void Step(int frame) { }
}
