using System.Numerics;
using ZyrMobile.Engine;

namespace ZyrMobile.Tests.Engine;

[Collection("engine")]
public sealed class SceneTests
{
    readonly Scene scene = Scene.Begin();

    [Fact]
    public void HooksRunInTheCallAndUpdatesLater()
    {
        var parent = new SceneObject("parent") { ActiveSelf = false };
        var probe = new SceneObject("child", parent).Add<Probe>();
        Assert.Equal("", probe.Heard);
        parent.ActiveSelf = true;
        Assert.Equal("made enabled ", probe.Heard);
        scene.Update();
        scene.LateUpdate();
        parent.Destroy();
        Assert.False(probe.Lives());
        Assert.Null(scene.Find("child"));
        scene.Free();
        Assert.Equal("made enabled update late disabled destroyed ", probe.Heard);
    }

    [Fact]
    public void WhoeverChangesHisPlaceWhileAllGoTakesNobodysEndAway()
    {
        var parent = new SceneObject("parent");
        var others = new List<Probe> { new SceneObject("a", parent).Add<Probe>(), new SceneObject("b", parent).Add<Probe>() };
        new SceneObject("restless", parent).Add<Restless>();
        others.Add(new SceneObject("c", parent).Add<Probe>());
        parent.Destroy();
        scene.Free();
        Assert.All(others, static probe => Assert.EndsWith("destroyed ", probe.Heard));
    }

    [Fact]
    public void UpdatesFollowTheirOrderThenAgeAndSurviveAFailure()
    {
        var heard = new List<string>();
        var thing = new SceneObject("thing");
        thing.Add<Later>(p => p.Heard = heard);
        thing.Add<Failing>();
        thing.Add<Plain>(p => (p.Heard, p.Name) = (heard, "a"));
        thing.Add<Plain>(p => (p.Heard, p.Name) = (heard, "b"));
        scene.Update();
        Assert.Equal(["a", "b", "later"], heard);
    }

    [Fact]
    public void CopiesPointIntoTheCopy()
    {
        var root = new SceneObject("root");
        var bone = new SceneObject("bone", root);
        root.Add<Follower>(f => (f.Inside, f.Outside) = (bone, new SceneObject("far")));
        var copy = root.Copy();
        var follower = copy.Get<Follower>()!;
        Assert.Same(copy.Find("bone"), follower.Inside);
        Assert.Same(scene.Find("far"), follower.Outside);
        Assert.True(copy.IsActive);
    }

    [Fact]
    public void WorldPlacesFollowTheirParents()
    {
        var parent = new SceneObject("parent");
        var child = new SceneObject("child", parent);
        child.Transform.LocalPosition = Vector3.UnitZ;
        Assert.Equal(Vector3.UnitZ, child.Transform.Position);
        parent.Transform.LocalRotation = Space.Turn(0, 90, 0);
        Assert.True(Vector3.Distance(Vector3.UnitX, child.Transform.Position) < 1e-5f);
        parent.Transform.LocalScale = new(1, 1, 2);
        child.Attach(null, keepWorld: true);
        Assert.True(Vector3.Distance(new(2, 0, 0), child.Transform.Position) < 1e-5f);
        // A positive pitch looks down.
        Assert.True(Vector3.Transform(Vector3.UnitZ, Space.Turn(30, 0, 0)).Y < 0);
        Assert.True(Vector3.Distance(Vector3.Transform(Vector3.UnitZ, Space.LookAlong(new(1, -2, 3))),
            Space.Direction(new(1, -2, 3))) < 1e-5f);
    }

    sealed class Restless : Component
    {
        protected override void Disabled() => Owner.Index = 0;
    }

    sealed class Probe : Component
    {
        public string Heard = "";

        protected override void Made() => Heard += "made ";
        protected override void Enabled() => Heard += "enabled ";
        protected override void Disabled() => Heard += "disabled ";
        protected override void Update() => Heard += "update ";
        protected override void LateUpdate() => Heard += "late ";
        protected override void Destroyed() => Heard += "destroyed ";
    }

    class Plain : Component
    {
        public List<string> Heard = [];

        protected override void Update() => Heard.Add(Name);
    }

    [UpdateOrder(update: 5)]
    sealed class Later : Plain
    {
        protected override void Update() => Heard.Add("later");
    }

    [UpdateOrder(update: -5)]
    sealed class Failing : Component
    {
        protected override void Update() => throw new InvalidOperationException("on purpose");
    }

    sealed class Follower : Component
    {
        public SceneObject Inside = null!, Outside = null!;

        protected override void CopyFrom(Component source, CopyMap map)
        {
            base.CopyFrom(source, map);
            (Inside, Outside) = (map.Of(((Follower)source).Inside), map.Of(((Follower)source).Outside));
        }
    }
}
