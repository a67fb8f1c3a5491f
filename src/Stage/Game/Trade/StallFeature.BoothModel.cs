using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Which model stands for a stall. Its sign stands in ZyrEntity.StallSign.
public sealed partial class StallFeature
{
    /// <summary>The model of somebody's stall.</summary>
    /// <param name="decoration">An item that gives it another look; 0 for none.</param>
    string BoothOf(ZyrEntity? seller, uint decoration)
    {
        const int european = 1;

        if (decoration != 0 && data.GetObject(decoration)?.ModelPath is { Length: > 0 } path)
            return @"res\" + path.TrimStart('\\');
        return seller != null && data.GetObject(seller.RefObjId)?.Country == european
            ? @"res\item\europe\item\euro_streetstall01.bsr"
            : @"res\item\china\item\cj_store.bsr";
    }
}
