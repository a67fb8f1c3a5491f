using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>Shows a figure of somebody in a window, which is made anew whenever he looks otherwise.</summary>
public abstract class FigureView : Component
{
    /// <summary>Null for nobody.</summary>
    public ZyrEntity? Source { get; set; }

    /// <summary>Makes the figure.</summary>
    public Func<ZyrEntity, ZyrModel?>? Build { get; set; }

    /// <summary>The figure is none of <see cref="Source"/> as he is now.</summary>
    protected bool IsOld { get; private set; } = true;

    /// <summary>Has the figure made anew when it next shows.</summary>
    public void Invalidate() => IsOld = true;

    protected override void Made() => ZyrEntity.ModelReplaced += OnModelReplaced;
    protected override void Destroyed() => ZyrEntity.ModelReplaced -= OnModelReplaced;

    /// <summary>The new figure, standing; null when there is nobody, or a failure, which is logged.</summary>
    /// <param name="where">For the log.</param>
    protected ZyrModel? MakeFigure(string where)
    {
        IsOld = false;
        try
        {
            var model = Source.Lives() ? Build?.Invoke(Source) : null;
            model?.Play(ZyrAnimationType.Stand, loop: true);
            return model;
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] {where}: {failure.Message}");
            return null;
        }
    }

    void OnModelReplaced(ZyrEntity entity) => IsOld |= entity == Source;
}
