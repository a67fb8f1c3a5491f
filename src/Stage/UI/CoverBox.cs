namespace ZyrMobile.Stage.UI;

/// <summary>Stands for a box that covers everything: it stays above all windows, and below the boxes that opened after it.</summary>
public abstract class CoverBox : OpenWindow, IKeepsTyping
{
    /// <summary>Lies over all that is behind the box. Clear, it only keeps touches away.</summary>
    static readonly Vector4 coverColor = default;

    public override bool Interrupts => true;

    protected override void Made() => Owner.Add<Picture>(static cover => cover.Color = coverColor);

    protected override void LateUpdate()
    {
        if (Owner.Parent is not { Children: var all })
            return;
        for (var i = all.Count - 1; i > Owner.Index; i--)
            if (all[i].Get<CoverBox>() == null)
            {
                Owner.Index = i;
                return;
            }
    }
}
