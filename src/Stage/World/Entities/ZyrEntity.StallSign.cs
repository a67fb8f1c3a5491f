using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.World;

// The sign over somebody who has a stall, and his booth. Which booth it is, StallFeature.BoothModel knows.
public sealed partial class ZyrEntity
{
    internal static readonly Vector4 StallSignColor = ZyrUi.Argb(0xFFFEB5FF);

    /// <summary>Title of its stall, null without one.</summary>
    public string? StallTitle { get; private set; }
    public SceneObject? Booth { get; private set; }

    /// <param name="title">Null ends the stall.</param>
    /// <param name="boothPath">Model of the booth.</param>
    public void SetStall(string? title, string? boothPath)
    {
        // Whoever opens a stall stands there, also where the server tells of nothing else.
        if (StallTitle == null && !string.IsNullOrEmpty(title))
            walk.StopInPlace();
        StallTitle = string.IsNullOrEmpty(title) ? null : title;
        if (StallTitle == null)
        {
            Booth?.Destroy();
            Booth = null;
        }
        else
        {
            if (!string.IsNullOrEmpty(boothPath) && Booth is not { Gone: false })
            {
                Booth = BuildBooth(boothPath);
                RefreshLook(anew: true);
            }
            LeaveHelp();
        }
        if (!IsMoving && !Dead)
            RefreshBase();
        Compose();
    }

    SceneObject? BuildBooth(string path)
    {
        try
        {
            var booth = ZyrActors.BuildShared(path).Owner;
            booth.Attach(Owner);
            return booth;
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] stall booth {path}: {failure.Message}");
            return null;
        }
    }
}
