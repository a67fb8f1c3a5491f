/*
 * Builds the scene objects of one worn item and gathers them in Piece, which the caller reads
 * afterwards. The constructor looks up the wearer's bone and reads the item's bone list;
 * AddMeshes, AddTrail, Play and AddMotions then fill the piece. They share one skeleton of the
 * item's own, built when a step first needs it. AddMotions comes after the others where they may
 * build that skeleton: without clips or particles bound to bones, it takes over only one that
 * already exists.
 */
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;
using ZyrMobile.IO;

namespace ZyrMobile.Stage.Rendering;

/// <summary>
/// Makes one item for one wearer. Meshes that the wearer's bones bend go on those; others hang from the bone that the
/// item names, some with bones of their own.
/// </summary>
sealed class ItemFitting
{
    const string TrailStart = "ai_start", TrailEnd = "ai_end";

    readonly ZyrModel character;
    readonly BsrResource resource;
    readonly IReadOnlyList<BskBone> itemBones;
    readonly SceneObject root;
    /// <summary>The wearer's bone from which the item hangs.</summary>
    readonly SceneObject? anchor;
    (ZyrSkeleton Skeleton, SceneObject Container)? own;

    public ItemFitting(ZyrModel character, BsrResource resource, string path, int layer)
    {
        (this.character, this.resource, root) = (character, resource, character.Owner);
        // Without a path, or when nothing loads, the list is empty, so HasBone finds nothing and
        // the item gets no skeleton of its own.
        itemBones = string.IsNullOrEmpty(resource.SkeletonPath) ? [] : ZyrResources.Skeleton(resource.SkeletonPath) ?? [];
        // Null when the item names no bone, or the wearer has no skeleton or no such bone; the
        // piece then hangs from the wearer's root.
        anchor = resource.AttachmentBone != null ? character.Skeleton?.Bones.GetValueOrDefault(resource.AttachmentBone) : null;
        Piece = new() { Path = path, Layer = layer, Resource = resource, Anchor = anchor ?? root };
    }

    public ZyrEquipPiece Piece { get; }

    public void AddMeshes(int materialSet)
    {
        var materials = ZyrModelBuilder.LoadMaterialSet(resource, materialSet);
        foreach (var mesh in resource.Meshes)
            if (ZyrMeshCache.Info(mesh.Path) is { } info)
            {
                var renderer = AddMesh(info, ZyrModelBuilder.MaterialOf(materials, resource, materialSet, info, Piece.Path));
                Piece.Renderers.Add(renderer);
                Piece.Objects.Add(renderer.Owner);
            }
    }

    /// <summary>Notes the bones between which a weapon's trail is drawn.</summary>
    public void AddTrail()
    {
        // Attach point 7 fills trail slot 0 and 6 fills slot 1; at other points no trail is noted.
        int? hand = resource.Attachable?.AttachPoint switch { 7 => 0, 6 => 1, _ => null };
        if (hand is not { } number || !HasBone(TrailStart) || !HasBone(TrailEnd))
            return;
        (character.TrailStart[number], character.TrailEnd[number]) = (Own.Skeleton.Bones[TrailStart], Own.Skeleton.Bones[TrailEnd]);
    }

    /// <summary>Starts an effect that stays with the item.</summary>
    public void Play(string? path, string? bone, Vec3 offset, float scale)
    {
        if (string.IsNullOrEmpty(path))
            return;
        // A bone that the item itself lacks falls back to the anchor; the wearer's bones aren't
        // searched for it.
        var parent = bone != null && HasBone(bone) ? Own.Skeleton.Bones[bone] : Piece.Anchor;
        Add(ZyrEffect.Play(path, parent, new(offset.X, offset.Y, offset.Z), scale, true, true));
    }

    /// <summary>Lets the item play motions of its own, and the effects that it always shows.</summary>
    public void AddMotions()
    {
        using var probe = ZyrFrameProbe.BuildPart(ZyrFrameProbe.Build.ItemMotions);
        var clips = ClipsOf(resource);
        // Particles with flag 0 sit on a bone of the item, so they need the skeleton even when
        // there are no clips.
        if (itemBones.Count > 0 && (clips.Count > 0 || resource.Particles.Any(static particle => particle.Flag == 0)))
            Piece.Bones = Own.Skeleton.Bones;
        else
            Piece.Bones = own?.Skeleton.Bones;
        // Still null when the item has no bones: its clips would have nothing to pose.
        if (clips.Count > 0 && own != null)
        {
            Piece.Clips = clips;
            Piece.Animator = Own.Container.Add<ZyrAnimator>();
            Piece.Animator.Bones = Piece.Bones;
            ZyrEquipment.SetMotion(Piece, ZyrAnimationType.Stand, false);
        }
        foreach (var set in resource.ParticleSets)
            if (set.Ambient)
                foreach (var particles in set.Mods)
                    PlayAll(particles);
    }

    /// <summary>
    /// The first clip that loads wins its type: if two entries have type 0 and the first can't be
    /// read, the second is taken.
    /// </summary>
    static Dictionary<uint, BanAnimation> ClipsOf(BsrResource resource)
    {
        var clips = new Dictionary<uint, BanAnimation>();
        foreach (var group in resource.AnimationGroups)
            if (group.Name.Equals(ZyrModel.DefaultGroup, StringComparison.OrdinalIgnoreCase))
                foreach (var entry in group.Entries)
                    if (!clips.ContainsKey(entry.Type) && ZyrAnimationCache.Get(resource.Animations[(int)entry.FileIndex]) is { } clip)
                        clips[entry.Type] = clip;
        return clips;
    }

    (ZyrSkeleton Skeleton, SceneObject Container) Own => own ??= MakeSkeleton();

    /// <summary>
    /// Asks the list, not Own, so that a mere question doesn't build a skeleton.
    /// </summary>
    bool HasBone(string name) => itemBones.Any(bone => bone.Name == name);

    Renderer AddMesh(ZyrMeshInfo info, Material material)
    {
        // One shared bone name is enough, and the item's bones go before the wearer's. A skinned
        // mesh that matches neither hangs rigidly from the anchor.
        if (info.HasSkin && info.BoneNames.Any(HasBone))
            return ZyrModelBuilder.AddSkinned(root, info, material, Own.Skeleton);
        if (info.HasSkin && character.Skeleton != null && info.BoneNames.Any(character.Skeleton.Bones.ContainsKey))
            return ZyrModelBuilder.AddSkinned(root, info, material, character.Skeleton);
        return ZyrModelBuilder.AddStatic(Piece.Anchor!, info, material);
    }

    (ZyrSkeleton, SceneObject) MakeSkeleton()
    {
        var container = new SceneObject(resource.Name + "_skeleton", root);
        Piece.Objects.Add(container);
        var skeleton = ZyrSkeleton.Build(itemBones, container, ClientFiles.Normalize(resource.SkeletonPath!));
        skeleton.Rig.Base = root;
        // An anchor was found in the wearer's skeleton, so that can't be null here. Without a rest
        // pose for the bone, the container stays under the root.
        if (anchor != null && character.Skeleton!.BindModel.TryGetValue(anchor.Name, out var rest))
        {
            // The item was made for a wearer at rest: its axes are the model's, not the bone's.
            var basis = new SceneObject(anchor.Name + "_ItemBasis", anchor);
            // Undoes the bone's turn at rest: a bone that rests turned by 90 degrees gets a basis
            // turned by -90, which leaves none. Only what motions add later turns the item.
            basis.Transform.LocalRotation = Quaternion.Inverse(Quaternion.CreateFromRotationMatrix(rest));
            Piece.Objects.Add(basis);
            container.Attach(basis);
        }
        return (skeleton, container);
    }

    void PlayAll(List<BsrParticle> particles)
    {
        // All or nothing: one particle with flag 0 whose bone is missing keeps the whole list from
        // playing.
        if (!particles.TrueForAll(particle => particle.Flag != 0 || Piece.Bones?.ContainsKey(particle.Bone) == true))
            return;
        foreach (var particle in particles)
            Add(particle.Flag != 0
                ? ZyrEffect.Play(particle.Path, Piece.Anchor, new(particle.Position.X, particle.Position.Y, particle.Position.Z), 1, true, true)
                : ZyrEffect.Play(particle.Path, Piece.Bones![particle.Bone], default, 1, true, true));
    }

    void Add(ZyrEffect? effect)
    {
        if (effect == null)
            return;
        // An effect added to a piece that is already hidden must start hidden too.
        effect.Hidden = Piece.Hidden;
        Piece.Objects.Add(effect.Owner);
    }
}
