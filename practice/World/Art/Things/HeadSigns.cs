using ZyrMobile.Formats;

namespace ZyrMobile.Practice.Art;

/// <summary>Signs over heads that are models without a mesh.</summary>
public static class HeadSigns
{
    public static void Write(ModelKit kit)
    {
        // That of an errand hangs from a bone and belongs to a motion, that of a team always runs.
        kit.Bare(Names.Models.ErrandSign, Hung(new() { List = BsrParticleSet.MotionList, Group = "default" }, new() { Path = Names.Effects.ErrandNew, Bone = Names.Bones.Head }));
        kit.Bare(Names.Models.TeamSign, Hung(new() { List = BsrParticleSet.AmbientList, Kind = BsrParticleSet.LoopBit }, new() { Path = Names.Effects.Team(1), Flag = 1 }));
    }

    static BsrResource Hung(BsrParticleSet set, BsrParticle particle)
    {
        set.Mods.Add([particle]);
        return new() { Name = "sign", ParticleSets = { set } };
    }
}
