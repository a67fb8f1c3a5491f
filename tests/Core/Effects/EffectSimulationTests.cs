/*
 * Runs small effects through EffectSimulation and checks births, ages, movement, loops and limits
 * step by step. Run compiles a handful of nodes, with node 0 as the root and the others below it;
 * Advance then moves time on in steps of 50 ms, and Instances shows what lives at that moment. The
 * instances are live objects that later steps change, so a test can hold on to one and read it
 * again. The expected numbers depend on the exact count of steps taken before.
 */
using System.Numerics;
using ZyrMobile.Effects;

namespace ZyrMobile.Tests.Core.Effects;

public sealed class EffectSimulationTests
{
    /// <summary>
    /// The last argument is the same for each run, so what a node leaves to chance falls out alike.
    /// </summary>
    static EffectSimulation Run(bool loop, params EffNode[] nodes)
    {
        var file = new EffFile();
        file.Nodes.AddRange(nodes);
        return new(CompiledEffect.Compile(file), loop, 5);
    }

    /// <summary>
    /// Keeps the order of Instances, in which the elder element stands first, as in [3, 1].
    /// </summary>
    static int[] Ages(EffectSimulation effect, int node = 1)
    {
        var ages = new List<int>();
        foreach (var element in effect.Instances)
            if (element.NodeIndex == node)
                ages.Add(element.Age);
        return [.. ages];
    }

    static EffectInstance Last(EffectSimulation effect) => effect.Instances[^1];

    [Fact]
    public void ElementsAreBornInTimeMoveAndEnd()
    {
        // The root lives 5 steps and the child 3. Births(50, 100, 2, 1) wait one step, then come
        // two steps apart, so the children appear in steps 2 and 4. The second outlives the root
        // and ends in step 7, where Advance first says false.
        var effect = Run(false, new EffNode { LifeMs = 250 }, new EffNode
        {
            Parent = 0, LifeMs = 150, Births = new(50, 100, 2, 1), Start = new(new(0, 1, 0), 0, 20, 20), Drift = new(new(0, -40, 0)),
            Color = new(0, [new(0.5f, 0xFF000000), new(1, 0x00000000)]),
        });
        effect.SetRootTransform(new(10, 0, 0), null);
        Assert.True(effect.Advance(0));
        Assert.Equal(0, effect.Instances.Length);
        Assert.True(effect.Advance(1));
        Assert.Equal([], Ages(effect));
        effect.Advance(1);
        var first = Last(effect);
        Assert.Equal((1, new Vector3(10, 0, 0), 0xFFFFFFFF, false), (first.Age, first.Position, first.Diffuse, first.DiffuseRan));
        effect.Advance(1);
        // 20 units a second less 40 × 0.05, for 0.05 s.
        Assert.Equal((2, 0.9f, 0xFF000000, true), (first.Age, first.Position.Y, first.Diffuse, first.DiffuseRan));
        // Alpha works at once, without a step: 51 of 255 is a fifth, and a fifth of 0xFF is 0x33.
        effect.Alpha = 51;
        Assert.Equal(0x33000000u, first.Diffuse);
        Assert.Equal(new(0, 0, 0, 0.2f), EffectSampling.Sample(first, 2).Color);

        effect.Advance(1);
        Assert.Equal([3, 1], Ages(effect));
        effect.Advance(2);
        Assert.Equal([3], Ages(effect));
        Assert.False(effect.Advance(1));
        Assert.False(effect.Advance(1));
    }

    [Fact]
    public void ElementsThatOneEffectLeavesServeTheNext()
    {
        var file = new EffFile();
        var births = new EffBirths(0, 50, 0, 2);
        file.Nodes.AddRange([
            new() { LifeMs = 1000 },
            new() { Parent = 0, LifeMs = 100, Births = births, Start = new(default, 0, 5, 9) },
            new() { Parent = 1, LifeMs = 300, Births = births, MovesWithParent = true, Start = new(default, 0, 5, 9) },
        ]);
        var effect = CompiledEffect.Compile(file);
        // Clear hands the instances to this stack, and the next simulation takes its own from
        // there.
        var spare = new Stack<EffectInstance>();
        var first = new EffectSimulation(effect, false, 5, spare);
        first.Advance(10);
        var places = Places(first);
        first.Clear();
        Assert.Equal(0, first.Instances.Length);
        // An instance handed back twice would later serve two elements at once.
        Assert.Equal(spare.Count, spare.Distinct().Count());
        var left = spare.Count;
        Assert.True(left >= places.Length);

        var second = new EffectSimulation(effect, false, 5, spare);
        second.Advance(10);
        // Equal places show that a used instance carries nothing over from its earlier life.
        Assert.Equal(places, Places(second));
        second.Clear();
        // The same count as before means that the second run neither made new instances nor lost
        // any.
        Assert.Equal(left, spare.Count);

        // Copies the positions out, because the instances themselves are emptied and used again.
        static Vector3[] Places(EffectSimulation effect) => [.. effect.Instances.ToArray().Select(static element => element.Position)];
    }

    [Fact]
    public void WhatMovesWithTheRootFollowsItAtOnce()
    {
        var place = new EffPlace(EffForm.Box, new(0, 0, 3), default);
        var effect = Run(false, new EffNode { LifeMs = 1000 },
            new EffNode { Parent = 0, LifeMs = 1000, Births = new(0, 0, 1, 1), Place = place, MovesWithParent = true },
            new EffNode { Parent = 0, LifeMs = 1000, Births = new(0, 0, 1, 1), Place = place });
        effect.Advance(1);
        var (linked, left) = (effect.Instances[1], effect.Instances[2]);
        // A quarter turn brings (0, 0, 3) to (3, 0, 0), so the linked element lands at 100 + 3.
        // The shift of 99 in the matrix must not count, as the place is given on its own.
        var turned = Matrix4x4.CreateRotationY(MathF.PI / 2) with { M41 = 99 };
        effect.SetRootTransform(new(100, 0, 0), turned);
        // A place that is not a number is dropped, and the one before stays.
        effect.SetRootTransform(new(float.NaN, 0, 0), turned);
        // Brings linked elements to the root without a step of time; the unlinked one stays where
        // it was born.
        effect.RelinkForDraw();
        Assert.Equal(103, linked.Position.X, 0.001f);
        Assert.Equal(turned with { M41 = 0 }, linked.Matrix);
        Assert.Equal(new(0, 0, 3), left.Position);
        Assert.Equal(linked.Position, effect.Instances[0].Position + new Vector3(3, 0, 0), (a, b) => Vector3.Distance(a, b) < 0.001f);
    }

    [Fact]
    public void AFastEmitterLeavesAnEvenTrail()
    {
        // A birth each 25 ms makes two a step. The move of 80 units is spread over the 4 steps and
        // their 8 births, hence one each 10 units.
        var effect = Run(false, new EffNode { LifeMs = 10000 }, new EffNode { Parent = 0, LifeMs = 10000, Births = new(0, 25, 0, 1) });
        effect.Advance(1);
        effect.SetRootTransform(new(80, 0, 0), null);
        effect.Advance(4);
        var places = new List<float>();
        // Leaves out the root and the two elements born before the move.
        foreach (var element in effect.Instances[3..])
            places.Add(element.Position.X);
        Assert.Equal([10, 20, 30, 40, 50, 60, 70, 80], places);
    }

    /// <summary>
    /// Looping from the root makes a new root and child every two steps, so the third root has id
    /// 5. Otherwise the root with id 1 stays and only its child begins again.
    /// </summary>
    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 5)]
    public void LoopsGoOnUntilTheyAreStopped(bool fromRoot, int rootId)
    {
        var effect = Run(true, new EffNode { LifeMs = 100 }, new EffNode { Parent = 0, LifeMs = 100, Births = new(0, 0, 1, 1), MovesWithParent = true });
        effect.LoopFromRoot = fromRoot;
        effect.Advance(3);
        effect.SetRootTransform(new(7, 0, 0), null);
        effect.Advance(1);
        Assert.Equal([2], Ages(effect));
        effect.Advance(1);
        var ids = new List<int>();
        foreach (var element in effect.Instances)
            if (element.NodeIndex == 0)
                ids.Add(element.Id);
        Assert.Equal([rootId], ids);
        Assert.Equal(7, Last(effect).Position.X);
        effect.Loop = false;
        Assert.False(effect.Advance(3));
    }

    [Fact]
    public void WildFilesStayBoundedAndSteadyOnesAllocateNothing()
    {
        // The births ask for far more elements than could be held, so MaxInstances has to stop
        // them.
        var wild = Run(true, new EffNode { LifeMs = uint.MaxValue }, new EffNode { Parent = 0, LifeMs = uint.MaxValue, Births = new(0, 1, 0, uint.MaxValue) });
        wild.Advance(60);
        Assert.Equal(EffectSimulation.MaxInstances, wild.Instances.Length);

        var steady = Run(true, new EffNode { LifeMs = 500 },
            new EffNode { Parent = 0, LifeMs = 300, LifeSpread = 0.5f, Births = new(0, 20, 0, 1), Turn = new(default, new(9, 9, 9), default, default) });
        // These 120 steps let the lists and spare instances grow to their full size; only after
        // that must a step allocate nothing. The counter belongs to this thread, so tests on other
        // threads do not disturb it.
        steady.Advance(60);
        steady.Advance(60);
        var before = GC.GetAllocatedBytesForCurrentThread();
        steady.Advance(10);
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }
}
