using KestravaSecurityApi;

namespace ZyrMobile.Tests.Stage.Game;

[Collection("engine")]
public sealed class QuestionBoxesFeatureTests
{
    [Fact]
    public void QuestionsEndWithATeleportAndMyRevival()
    {
        var (world, router) = (new WorldServices { Me = new() { UniqueId = 7 } }, new PacketRouter());
        var feature = new ZyrQuestionBoxesFeature();
        var closed = 0;
        using var box = ZyrQuestionBoxes.Add(() => closed++);
        feature.Attach(world, router);

        Tell(7, 0, 0, 0, 0, 2); // dead
        Tell(8, 0, 0, 0, 0, 1); // somebody else
        Tell(7, 0, 0, 0, 0); // cut short
        Assert.Equal(0, closed);
        Tell(7, 0, 0, 0, 0, 1);
        world.RaiseTeleported();
        Assert.Equal(2, closed);
        feature.Detach();
        world.RaiseTeleported();
        Assert.Equal(2, closed);

        void Tell(params byte[] body)
        {
            var packet = new Packet(0x30BF, false, false, body);
            packet.Lock();
            router.Notify(packet);
        }
    }
}
