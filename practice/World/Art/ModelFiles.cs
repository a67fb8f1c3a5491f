/*
 * Turns model records into the bytes of the game's files, with a ByteWriter that each public
 * method fills and gives back as an array. Bsr and Bms hand one callback per section to
 * ByteWriter.Sections, with null for a section that the model lacks; Bmt, Bsk and Ban write a
 * signature and then one run of fields. Fields carry no names, so their order, width and counts
 * are the format, and a change here must be matched by whatever reads them. Nothing is kept
 * between calls.
 */
using ZyrMobile.Formats;
using ZyrMobile.IO;

namespace ZyrMobile.Practice.Art;

/// <summary>Writes model files from the records that the game's readers give.</summary>
public static class ModelFiles
{
    /// <param name="sounds">What the motions sound like; readers of the model pass over it.</param>
    public static byte[] Bsr(BsrResource model, IReadOnlyList<ModSoundSet>? sounds = null, BsrEnvMap? sheen = null) =>
        ByteWriter.Sections(Formats.Bsr.Signature,
            head =>
            {
                head.U32(model.Type);
                // Two bits in one number: 1 for both faces, 2 for a bounding box, so a model with
                // both gives 3. The second bit must follow the same test as the box at the end of
                // this section.
                head.U32((model.DrawsBothFaces ? 1u : 0) | (model.BoundingBox != null ? 2u : 0));
                head.U32(model.GeneralB);
                head.String(model.Name);
                head.String(model.SkeletonPath);
                head.String(model.CollisionPath);
                head.String(model.AttachmentBone);
                head.Values<float>(model.BoundingBox);
            },
            materials => materials.List(model.MaterialSets, set =>
            {
                materials.U32(set.Id);
                materials.String(set.Path);
            }),
            meshes => meshes.List(model.Meshes, mesh =>
            {
                meshes.String(mesh.Path);
                meshes.U8(mesh.HasFlag);
                // Written even when HasFlag is false, so that the entries of meshes have the same
                // fields throughout.
                meshes.U32(mesh.Flag);
            }),
            animations => animations.List(model.Animations, animations.String),
            groups => groups.List(model.AnimationGroups, group =>
            {
                groups.String(group.Name);
                groups.List(group.Entries, entry =>
                {
                    groups.U32(entry.Type);
                    // Counts into the list of animations written just before, so that list must
                    // not be reordered once groups refer to it.
                    groups.U32(entry.FileIndex);
                    groups.List(entry.Events, groups.Value);
                });
            }),
            model.Attachable is not { } attachable ? null : attach =>
            {
                attach.I32(attachable.AttachPoint);
                attach.U32(attachable.Method);
                attach.List(attachable.Slots, attach.Value);
            },
            modifiers => WriteModifiers(modifiers, model, sounds ?? [], sheen));

    static void WriteModifiers(ByteWriter file, BsrResource model, IReadOnlyList<ModSoundSet> sounds, BsrEnvMap? sheen)
    {
        // Material changes, moving textures and the sheen share a single set, so this is the
        // number of modifiers in it, while the next line counts sets. Two material changes, one
        // moving texture and a sheen make 4 modifiers but 1 set; with one particle set and two
        // sound sets the file's count is 1 + 1 + 2 = 4. The loops below must write exactly as many
        // as were counted here.
        var looks = model.MaterialMods.Count + model.TextureAnimations.Count + (sheen != null ? 1 : 0);
        file.Count((looks > 0 ? 1 : 0) + model.ParticleSets.Count + sounds.Count);
        if (looks > 0)
        {
            Set(file, BsrParticleSet.AmbientList, BsrParticleSet.LoopBit, 0, "", looks);
            foreach (var mod in model.MaterialMods)
                Modifier(file, 1, content => WriteMaterialMod(content, mod));
            foreach (var motion in model.TextureAnimations)
                Modifier(file, 2, content =>
                {
                    content.I32(motion.MeshIndex);
                    content.U32(motion.Mode);
                    content.Values<float>(motion.Velocity);
                });
            if (sheen != null)
                Modifier(file, 3, content =>
                {
                    content.I32(sheen.MeshIndex);
                    content.I32(sheen.Texture);
                    content.U32(sheen.Mode);
                    content.U32(sheen.Param);
                    content.U32(sheen.Flags);
                });
        }

        foreach (var set in model.ParticleSets)
        {
            Set(file, set.List, set.Kind, set.AnimType, set.Group, set.Mods.Count);
            // One modifier for each inner list, which holds all the particles of that list; the
            // set's count is thus one of lists, not of particles.
            foreach (var particles in set.Mods)
                Modifier(file, 4, content => content.List(particles, particle => WriteParticle(content, particle)));
        }
        foreach (var set in sounds)
        {
            // A sound set has just one modifier, however many tracks it holds, and is tied to its
            // motion by type and group.
            Set(file, BsrParticleSet.MotionList, 0, set.AnimType, set.Group, 1);
            Modifier(file, 5, content => content.List(set.Tracks, track =>
            {
                content.U32(track.TimeMs);
                content.String(track.Handle);
            }));
        }
    }

    /// <summary>
    /// Writes only the head of a set. The caller must follow it with as many calls of Modifier as
    /// it announced, since nothing here checks the number.
    /// </summary>
    static void Set(ByteWriter file, uint list, uint kind, int motion, string group, int modifiers)
    {
        file.U32(list);
        file.U32(kind);
        file.I32(motion);
        file.String(group);
        file.Count(modifiers);
    }

    /// <summary>
    /// The callback has to write to the writer that it is given, not to the outer file, so that
    /// Sized can take the content as a whole.
    /// </summary>
    static void Modifier(ByteWriter file, uint kind, Action<ByteWriter> write)
    {
        file.U32(kind);
        file.Sized(write);
    }

    static void WriteMaterialMod(ByteWriter file, BsrMaterialMod mod)
    {
        file.I32(mod.MeshIndex);
        // The place in this array is the bit: AlphaTest is 1, Blend 2, NoDepthWrite 4 and so on to
        // HasDiffuse with 32. AlphaTest and NoDepthWrite together give 5. Adding works like
        // joining bits because no two share one; new flags belong at the end.
        bool[] flags = [mod.AlphaTest, mod.Blend, mod.NoDepthWrite, mod.TFactorPulse, mod.CullNone, mod.HasDiffuse];
        file.U32((uint)flags.Select((set, bit) => set ? 1 << bit : 0).Sum());
        file.U32(mod.SrcBlend);
        file.U32(mod.DstBlend);
        file.Values<byte>([
            mod.ColorOp, mod.ColorArg1, mod.ColorArg2, mod.AlphaOp, mod.AlphaArg1, mod.AlphaArg2,
            mod.AlphaRef, mod.TFactorMin, mod.TFactorMax,
        ]);
        file.Values<float>([mod.TFactorRate, mod.DiffuseR, mod.DiffuseG, mod.DiffuseB]);
    }

    static void WriteParticle(ByteWriter file, BsrParticle particle)
    {
        file.U32(particle.Flag);
        file.String(particle.Path);
        file.String(particle.Bone);
        file.Value(particle.Position);
        file.U32(particle.Unk0);
        file.U32(particle.Unk1);
        file.U8(particle.Probe);
        file.U8(particle.ProbeFlags);
    }

    public static byte[] Bms(BmsMesh mesh) => ByteWriter.Sections(Formats.Bms.Signature,
        head =>
        {
            head.U32(mesh.BoundingBox != null ? 1u : 0);
            head.String(mesh.Name);
            head.String(mesh.Material);
            head.String(mesh.LightmapPath);
            head.Values<float>(mesh.BoundingBox);
        },
        mesh.VertexCount == 0 ? null : vertices =>
        {
            // Announces the second set of texture coordinates, which comes last in this section,
            // so both must hang on the same Uvs1.
            vertices.U32(mesh.Uvs1 != null ? 1u : 0);
            vertices.Count(mesh.VertexCount);
            vertices.Values<float>(mesh.Positions);
            vertices.Values<float>(mesh.Normals);
            vertices.Values<float>(mesh.Uvs);
            vertices.Values<float>(mesh.Uvs1);
        },
        mesh.Indices.Length == 0 ? null : triangles =>
        {
            // Counts triangles, not indices: 36 indices give 12. The indices are all written, so
            // their number must be a multiple of three.
            triangles.Count(mesh.Indices.Length / 3);
            triangles.Values<ushort>(mesh.Indices);
        },
        mesh.BoneNames.Count == 0 ? null : skin =>
        {
            skin.List(mesh.BoneNames, skin.String);
            // Bone names can stand without weights; this byte tells whether indices and weights
            // follow.
            skin.U8(mesh.Skin != null);
            skin.Values<byte>(mesh.Skin?.BoneIndices);
            skin.Values<float>(mesh.Skin?.Weights);
        },
        mesh.Cloth is not { } cloth ? null : file => WriteCloth(file, cloth),
        mesh.Nav is not { } nav ? null : file => WriteNavigation(file, nav));

    static void WriteCloth(ByteWriter file, BmsCloth cloth)
    {
        // Wind counts only within parameters, so the value is 0, 1 or 3, never 2 alone.
        file.U32((cloth.Parameters != null ? 1u : 0) | (cloth.Parameters?.Wind != null ? 2u : 0));
        file.Values<float>(cloth.MaxDistances);
        // Neither the distances nor these bytes get a count here, so both must fit the number of
        // vertices that the mesh has.
        foreach (var pinned in cloth.Pinned)
            file.U8(pinned);
        file.List(cloth.Edges, file.Value);
        file.Count(cloth.SolveOrder.Length);
        file.Values<int>(cloth.SolveOrder);
        if (cloth.Parameters is not { } parameters)
            return;
        file.Values<float>([parameters.Gravity, parameters.Damping, parameters.Stiffness, parameters.WindStrength]);
        // Without wind a zero vector fills the place, which keeps the block the same length; the
        // bit 2 above tells the two cases apart.
        file.Value(parameters.Wind ?? default(Vec3));
    }

    static void WriteNavigation(ByteWriter file, BmsNavMesh nav)
    {
        file.U32(nav.NavFlag);
        // The number of vertices is taken from the bisectors, one byte each, so Vertices must hold
        // just as many points.
        file.Count(nav.VertexBisectors.Length);
        file.Values<float>(nav.Vertices);
        file.Values<byte>(nav.VertexBisectors);
        file.List(nav.Cells, cell =>
        {
            file.Values<ushort>([cell.A, cell.B, cell.C, cell.Flag]);
            // The flag of the whole mesh decides, not the single cell: either all cells have an
            // event byte or none has. Edges do the same with a flag of their own.
            if ((nav.NavFlag & BmsNavMesh.CellEvents) != 0)
                file.U8(cell.Event);
        });
        // Outer edges come first, then inner ones, each list with its own count.
        foreach (var edges in new[] { nav.OutlineEdges, nav.InlineEdges })
            file.List(edges, edge =>
            {
                file.Values<ushort>([edge.SrcVertex, edge.DstVertex]);
                file.Values<short>([edge.SrcCell, edge.DstCell]);
                file.U8(edge.Flag);
                if ((nav.NavFlag & BmsNavMesh.EdgeEvents) != 0)
                    file.U8(edge.Event);
            });
        if ((nav.NavFlag & BmsNavMesh.HasEventZones) != 0)
            file.List(nav.EventZones, file.String);
    }

    public static byte[] Bmt(IReadOnlyList<BmtMaterial> materials)
    {
        var file = new ByteWriter();
        file.Signature(Formats.Bmt.Signature);
        file.List(materials, material =>
        {
            file.String(material.Name);
            file.Value(material.Diffuse);
            file.Value(material.Ambient);
            file.U32(material.Flag);
            file.String(material.DiffuseMapPath);
            file.U8(material.IsAbsolutePath);
        });
        return file.ToArray();
    }

    public static byte[] Bsk(IReadOnlyList<BskBone> bones)
    {
        var file = new ByteWriter();
        file.Signature(Formats.Bsk.Signature);
        file.List(bones, bone =>
        {
            file.String(bone.Name);
            // Parents are named, not numbered, so a bone's name must match what its children say.
            file.String(bone.ParentName);
            file.Value(bone.Rotation);
            file.Value(bone.Translation);
        });
        return file.ToArray();
    }

    public static byte[] Ban(BanAnimation clip)
    {
        var file = new ByteWriter();
        // Only the signature differs; the fields after it are the same in both cases.
        file.Signature(clip.PcLoads ? Formats.Ban.Signature : Formats.Ban.OldSignature);
        file.String(clip.Name);
        file.U32(clip.DurationMs);
        file.U32(clip.Fps);
        file.U32(clip.IsCyclic ? 1u : 0);
        file.Count(clip.KeyframeTimes.Length);
        file.Values<uint>(clip.KeyframeTimes);
        file.List(clip.Bones, track =>
        {
            file.String(track.BoneName);
            // Each track states its own number of keys, apart from the clip's list of times;
            // rotations and translations must both be as long as it says.
            file.Count(track.KeyframeCount);
            file.Values<float>(track.Rotations);
            file.Values<float>(track.Translations);
        });
        return file.ToArray();
    }
}
