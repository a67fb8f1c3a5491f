namespace ZyrMobile.Stage.World;

/// <summary>A body that hits can throw to the ground.</summary>
public interface IKnockdownBody
{
    /// <param name="enter">It stood until now.</param>
    void KnockDown(Vector3 thrownTo, bool enter);
    void StandFromDown();
}
