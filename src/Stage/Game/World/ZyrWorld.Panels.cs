using System.Numerics;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// What the panels of the interface show.
public sealed partial class ZyrWorld
{
    void ShowMaxLevelIcon()
    {
    }

    void ShowTargetBuffs()
    {
    }

    void OnBuffsChanged(uint owner)
    {
    }

    void OnHitShown(ZyrEntity? entity)
    {
    }

    void BindUnderBar()
    {
    }

    void UpdateExperience()
    {
    }

    void UpdateInfo()
    {
    }

    void UpdateMinimap()
    {
    }

    void UpdateMusic(int region, Vector3 local)
    {
    }

    /// <summary>What is around, for the frame probe; asking starts its figures anew.</summary>
    public string CrowdLine() => "";

    /// <summary>Plus levels of what he wears.</summary>
    bool FillPluses(ZyrEntity entity) => false;
}
