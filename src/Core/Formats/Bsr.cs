/*
 * Builds a BsrResource from a file split into sections. Parse enters them in a fixed order, since
 * animation groups are checked against the number of animations and attach slots against the
 * number of meshes. A group entry without a clip is dropped, while a bad attach slot or method
 * ends the parse. Modifiers come last: a BsrModifiers walk steps through sets and their modifiers,
 * and the methods here read the contents from the same reader.
 */
using ZyrMobile.IO;

namespace ZyrMobile.Formats;

/// <summary>Reads model resources (.bsr).</summary>
public static class Bsr
{
    public const string Signature = "QVDVRES 0109";

    /// <summary>
    /// Section numbers, as given to SectionTable.Enter.
    /// </summary>
    internal const int Head = 0, Materials = 1, Meshes = 2, Animations = 3, Groups = 4, Attachment = 5, Modifiers = 6;
    /// <summary>
    /// Bits of the second number in the head; a value of 3 sets both.
    /// </summary>
    internal const uint BothFacesBit = 1, BoxBit = 2;

    /// <summary>
    /// SlotCount is exclusive, so slots 0 to 14 pass; MaxMethod is inclusive, so methods 0 to 2
    /// pass.
    /// </summary>
    const uint SlotCount = 15, MaxMethod = 2;

    public static BsrResource Parse(byte[] bytes)
    {
        var reader = new ZyrBinaryReader(bytes);
        var version = reader.CheckSignature("QVDVRES");
        // Only this one version is accepted, so the methods below need no branches for other
        // layouts.
        if (version != Signature)
            throw new NotSupportedException($"Unsupported QVDVRES version \"{version}\"");

        var sections = new SectionTable(reader);
        var resource = new BsrResource();
        if (sections.Enter(Head))
            ReadHead(reader, resource);
        if (sections.Enter(Materials))
            for (var left = reader.CountU32(8); left > 0; left--)
                resource.MaterialSets.Add(new(reader.U32(), reader.String()));
        if (sections.Enter(Meshes))
            for (var left = reader.CountU32(9); left > 0; left--)
            {
                var path = reader.String();
                var hasFlag = reader.U8() != 0;
                // The flag is stored even when the byte before it is zero, so it must be read
                // either way to reach the next mesh. Its value is then replaced by 0. Path, byte
                // and flag take at least 4 + 1 + 4 = 9 bytes.
                var flag = reader.U32();
                resource.Meshes.Add(new(path, hasFlag ? flag : 0, hasFlag));
            }
        if (sections.Enter(Animations))
            for (var left = reader.CountU32(4); left > 0; left--)
                resource.Animations.Add(reader.String());
        // Without an animations section the count is 0: the groups are still added, but with no
        // entries.
        if (sections.Enter(Groups))
            for (var left = reader.CountU32(8); left > 0; left--)
                resource.AnimationGroups.Add(ReadGroup(reader, resource.Animations.Count));
        if (sections.Enter(Attachment))
            resource.Attachable = ReadAttachment(reader, resource.Meshes.Count);
        if (sections.Enter(Modifiers))
            ReadModifiers(reader, resource);
        return resource;
    }

    static void ReadHead(ZyrBinaryReader reader, BsrResource resource)
    {
        resource.Type = reader.U32();
        var flags = reader.U32();
        resource.DrawsBothFaces = (flags & BothFacesBit) != 0;
        resource.GeneralB = reader.U32();
        resource.Name = reader.String();
        resource.SkeletonPath = reader.OptionalString();
        resource.CollisionPath = reader.OptionalString();
        resource.AttachmentBone = reader.OptionalString();
        if ((flags & BoxBit) != 0)
            resource.BoundingBox = reader.Values<float>(6);
    }

    static BsrAnimationGroup ReadGroup(ZyrBinaryReader reader, int animations)
    {
        var group = new BsrAnimationGroup(reader.String());
        // An entry takes at least 12 bytes: type, file and the number of its events.
        for (var left = reader.CountU32(12); left > 0; left--)
        {
            var type = reader.U32();
            var file = reader.U32();
            var events = new List<BsrAnimationEvent>();
            // The events, 16 bytes each, are read before the file number is tested. A dropped
            // entry is thus read to its end, and the next one starts at the right place.
            for (var more = reader.CountU32(16); more > 0; more--)
                events.Add(new(reader.U32(), reader.U32(), reader.U32(), reader.U32()));
            // One without a clip costs that motion only.
            if (file < animations)
                group.Entries.Add(new(type, file, events));
        }
        return group;
    }

    static BsrAttachable ReadAttachment(ZyrBinaryReader reader, int meshes)
    {
        var point = reader.I32();
        var method = reader.U32();
        // The method has just been read, so its own place is 4 bytes back.
        if (method > MaxMethod)
            throw new FormatException($"Attach method {method} at {reader.Position - 4} is above {MaxMethod}");
        var slots = new List<BsrAttachSlot>();
        for (var left = reader.CountU32(8); left > 0; left--)
        {
            var slot = new BsrAttachSlot(reader.U32(), reader.U32());
            // Slot and mesh are both indexes below their limit. With 3 meshes, slot 14 with mesh 2
            // passes, while slot 15 or mesh 3 throws. The pair takes 8 bytes, hence the step back
            // in the message.
            if (slot.SlotId >= SlotCount || slot.MeshIndex >= meshes)
                throw new FormatException(
                    $"Attach slot {slot.SlotId} with mesh {slot.MeshIndex} of {meshes} at {reader.Position - 8} is out of range");
            slots.Add(slot);
        }
        return new(point, method, slots);
    }

    static void ReadModifiers(ZyrBinaryReader reader, BsrResource resource)
    {
        // The walk and the Read methods share one reader, so a method that reads too much or too
        // little moves the place from which the walk goes on.
        var walk = new BsrModifiers(reader);
        while (walk.NextSet())
        {
            // Starts at null for each set, so that particles of different sets are never put
            // together.
            BsrParticleSet? particles = null;
            while (walk.NextModifier(out var kind))
                switch (kind)
                {
                    case BsrModifierKind.Material:
                        // Material and texture modifiers go into lists of the whole resource; the
                        // set they came from isn't recorded here.
                        resource.MaterialMods.Add(ReadMaterialMod(reader));
                        break;
                    case BsrModifierKind.TextureAnimation:
                        resource.TextureAnimations.Add(new()
                        {
                            MeshIndex = reader.I32(),
                            Mode = reader.U32(),
                            Velocity = reader.FiniteFloats(16, "Texture animation"),
                        });
                        break;
                    // A negative EnvMapFlags counts as not set yet. Once it is 0 or more, later
                    // settings match no case and are not read here, so the first such value stays.
                    case BsrModifierKind.EnvMap when resource.EnvMapFlags < 0:
                        resource.EnvMapFlags = BsrEnvMap.ReadSettings(reader, walk).Flags;
                        break;
                    case BsrModifierKind.Particles:
                        // The set's details are copied from the walk at its first particle
                        // modifier. Further ones in the same set only add their list to Mods.
                        particles ??= new()
                        {
                            List = walk.List, Kind = walk.Kind, AnimType = walk.AnimType, Group = walk.Group,
                        };
                        particles.Mods.Add(ReadParticles(reader));
                        break;
                }
            // A set without particle modifiers leaves no entry.
            if (particles != null)
                resource.ParticleSets.Add(particles);
        }
    }

    /// <summary>
    /// Reads a record of fixed size, 41 bytes: four 4-byte numbers, nine single bytes and four
    /// floats. No field depends on the flags, so the diffuse colour is read even when HasDiffuse is
    /// false.
    /// </summary>
    static BsrMaterialMod ReadMaterialMod(ZyrBinaryReader reader)
    {
        var mod = new BsrMaterialMod { MeshIndex = reader.I32() };
        // The bits are split into separate properties; 34, for example, is 2 + 32 and sets Blend
        // and HasDiffuse. Bits without a name in BsrMaterialBits are not kept.
        var flags = (BsrMaterialBits)reader.U32();
        mod.AlphaTest = flags.HasFlag(BsrMaterialBits.AlphaTest);
        mod.Blend = flags.HasFlag(BsrMaterialBits.Blend);
        mod.NoDepthWrite = flags.HasFlag(BsrMaterialBits.NoDepthWrite);
        mod.TFactorPulse = flags.HasFlag(BsrMaterialBits.TFactorPulse);
        mod.CullNone = flags.HasFlag(BsrMaterialBits.CullNone);
        mod.HasDiffuse = flags.HasFlag(BsrMaterialBits.Diffuse);
        mod.SrcBlend = reader.U32();
        mod.DstBlend = reader.U32();
        mod.ColorOp = reader.U8();
        mod.ColorArg1 = reader.U8();
        mod.ColorArg2 = reader.U8();
        mod.AlphaOp = reader.U8();
        mod.AlphaArg1 = reader.U8();
        mod.AlphaArg2 = reader.U8();
        mod.AlphaRef = reader.U8();
        mod.TFactorMin = reader.U8();
        mod.TFactorMax = reader.U8();
        mod.TFactorRate = reader.FiniteFloat("Texture factor rate");
        mod.DiffuseR = reader.FiniteFloat("Diffuse red");
        mod.DiffuseG = reader.FiniteFloat("Diffuse green");
        mod.DiffuseB = reader.FiniteFloat("Diffuse blue");
        return mod;
    }

    static List<BsrParticle> ReadParticles(ZyrBinaryReader reader)
    {
        var particles = new List<BsrParticle>();
        // 34 is the least size of a particle: 4 for the flag, 4 for each of the two strings when
        // empty, 12 for the position, 8 for the two numbers and 2 for the probe bytes.
        for (var left = reader.CountU32(34); left > 0; left--)
            particles.Add(new()
            {
                Flag = reader.U32(),
                Path = reader.String(),
                Bone = reader.String(),
                Position = reader.Vec3(),
                Unk0 = reader.U32(),
                Unk1 = reader.U32(),
                Probe = reader.U8(),
                ProbeFlags = reader.U8(),
            });
        return particles;
    }
}

/// <summary>
/// Values are those stored in the file, one bit each, so they must not be renumbered. A new bit
/// also needs its own line in ReadMaterialMod to have an effect.
/// </summary>
[Flags]
enum BsrMaterialBits : uint
{
    AlphaTest = 1,
    Blend = 2,
    NoDepthWrite = 4,
    TFactorPulse = 8,
    CullNone = 16,
    Diffuse = 32,
}
