/*
 * Loads a model with its skeleton, materials and meshes from a table of files, poses it and draws
 * it through a Raster. The constructor computes the bones' rest matrices, Play replaces the placed
 * ones, and Skin combines the two to move vertices. Worn items and riders are figures of their own
 * in held; Play and Draw pass on to them, and clothes without bones are bent by their wearer's
 * skeleton. Matrices multiply row vectors, so the transform written first is applied first.
 */
using System.Numerics;
using ZyrMobile.Formats;

namespace ZyrMobile.Practice.Art;

/// <summary>A model put together from its files as the game does it, posed by its own clips.</summary>
public sealed class Figure
{
    readonly IReadOnlyDictionary<string, byte[]> files;
    readonly List<BskBone> bones = [];
    readonly Dictionary<string, int> boneIndex = [];
    readonly List<Part> parts = [];
    readonly List<(Figure Item, string Bone)> held = [];
    /// <summary>
    /// Indices of this figure's own meshes that worn items replace; they match positions in parts.
    /// </summary>
    readonly HashSet<uint> hidden = [];
    readonly AniPose? pose;
    /// <summary>
    /// Model-space matrices by bone index, in the bind pose and in the current pose.
    /// </summary>
    Matrix4x4[] rest = [], placed = [];

    public Figure(IReadOnlyDictionary<string, byte[]> files, string path)
    {
        this.files = files;
        Model = Bsr.Parse(files[path]);
        if (Model.SkeletonPath != null)
        {
            bones = Bsk.Parse(files[Model.SkeletonPath]);
            for (var i = 0; i < bones.Count; i++)
                boneIndex[bones[i].Name] = i;
            pose = new([.. bones.Select(bone => bone.Name)]);
            // Needs boneIndex filled, since Matrices looks up parents by name.
            rest = Matrices(i => (Bsk.BindRotation(bones[i]), Bsk.BindTranslation(bones[i])));
            // The array is shared with rest, so a pose must be put in as a new array, as Play
            // does, and not written into this one.
            placed = rest;
        }
        // Of the material sets, the first is used. Without one the list is empty, and ReadPart
        // throws at the first mesh.
        var materials = Model.MaterialSets.Count == 0 ? [] : Bmt.Parse(files[Model.MaterialSets[0].Path]);
        // Keeps the last backslash: "a\b\c.bmt" gives "a\b\". A path without one gives an empty
        // folder, because -1 + 1 is 0.
        var folder = Model.MaterialSets.Count == 0 ? "" : Model.MaterialSets[0].Path[..(Model.MaterialSets[0].Path.LastIndexOf('\\') + 1)];
        foreach (var mesh in Model.Meshes)
            parts.Add(ReadPart(Bms.Parse(files[mesh.Path]), materials, folder));
    }

    public BsrResource Model { get; }

    public Figure Wear(params string[] items)
    {
        foreach (var path in items)
        {
            var item = new Figure(files, path);
            // An item of method 1 takes the place of the wearer's meshes in the same slots; other
            // items are added on top. Hidden meshes stay hidden, as nothing clears the set.
            if (item.Model.Attachable is { Method: 1 } attachable)
                foreach (var slot in attachable.Slots)
                    foreach (var own in Model.Attachable?.Slots ?? [])
                        if (own.SlotId == slot.SlotId)
                            hidden.Add(own.MeshIndex);
            // An item that names no bone gets an empty name, which Anchor turns into the identity
            // unless a bone has that name.
            held.Add((item, item.Model.AttachmentBone ?? ""));
        }
        return this;
    }

    /// <summary>Seats another figure on a bone.</summary>
    public Figure Carry(Figure rider, string bone)
    {
        held.Add((rider, bone));
        return this;
    }

    /// <summary>Poses the figure; false when it has no such motion.</summary>
    /// <param name="part">Part of the clip's duration.</param>
    public bool Play(uint motion, string group, float part)
    {
        // The asked group comes first, so "default" serves when that group lacks the motion.
        var entry = Model.AnimationGroups.Where(each => each.Name == group).Concat(Model.AnimationGroups.Where(each => each.Name == "default"))
            .SelectMany(each => each.Entries).FirstOrDefault(each => each.Type == motion);
        if (entry == null || pose == null)
            return false;
        var clip = Ban.Parse(files[Model.Animations[(int)entry.FileIndex]]);
        var mixer = new AniMixer();
        mixer.PlayAlone(clip, false, clip.DurationMs * part);
        pose.Mix(mixer);
        // Bones that the clip does not move fall back to their bind pose, not to the pose of an
        // earlier Play.
        placed = Matrices(i => pose.Posed(i)
            ? (pose.Rotation(i), pose.Position(i))
            : (Bsk.BindRotation(bones[i]), Bsk.BindTranslation(bones[i])));
        // Held figures get motions 0, 1 and 7 as they are and 0 for others, at the same part of
        // their own clip. Their result is ignored: an item without a skeleton or motion keeps its
        // form.
        foreach (var (item, _) in held)
            item.Play(motion is 0 or 1 or 7 ? motion : 0, "cart", part);
        return true;
    }

    /// <summary>Places of a mesh's vertices as the figure wears it now.</summary>
    public Vector3[] Wear(BmsMesh mesh)
    {
        // With no wearer given, just this figure's own bones count; without them the positions
        // come back as stored.
        var matrices = Skin(mesh, null);
        return [.. Enumerable.Range(0, mesh.VertexCount).Select(i => new Vector3(mesh.Positions.AsSpan(i * 3, 3)))
            .Select((place, i) => matrices == null ? place : Vector3.Transform(place, SkinMatrix(mesh, matrices, i)))];
    }

    /// <summary>Draws with x to the right, y up and z away from the viewer.</summary>
    /// <param name="view">From the model to pixels.</param>
    public void Draw(Raster raster, Matrix4x4 view) => Draw(raster, view, null, Matrix4x4.Identity);

    void Draw(Raster raster, Matrix4x4 view, Figure? wearer, Matrix4x4 place)
    {
        // Allocated once outside the loops, since stack memory is freed when the method returns
        // and not after each triangle.
        Span<Vector3> corners = stackalloc Vector3[3], normals = stackalloc Vector3[3];
        Span<Vector2> uvs = stackalloc Vector2[3], lights = stackalloc Vector2[3];
        for (var i = 0; i < parts.Count; i++)
        {
            if (hidden.Contains((uint)i))
                continue;
            var part = parts[i];
            var (mesh, matrices) = (part.Mesh, Skin(part.Mesh, wearer));
            for (var t = 0; t < mesh.Indices.Length; t += 3)
            {
                for (var k = 0; k < 3; k++)
                {
                    int v = mesh.Indices[t + k];
                    // Skinning moves a vertex within the figure, and place then moves the figure
                    // to where its wearer holds it.
                    var matrix = matrices == null ? place : SkinMatrix(mesh, matrices, v) * place;
                    corners[k] = Vector3.Transform(Vector3.Transform(new(mesh.Positions.AsSpan(v * 3, 3)), matrix), view);
                    normals[k] = Vector3.TransformNormal(Vector3.TransformNormal(new(mesh.Normals.AsSpan(v * 3, 3)), matrix), part.Turn(view));
                    uvs[k] = new(mesh.Uvs[v * 2], mesh.Uvs[v * 2 + 1]);
                    if (mesh.Uvs1 != null)
                        lights[k] = new(mesh.Uvs1[v * 2], mesh.Uvs1[v * 2 + 1]);
                }
                raster.Triangle(corners, normals, uvs, lights, part.Picture, part.Light, part.CutOut, part.BothFaces, part.Tint);
            }
        }
        // The item's anchor comes before place, so figures held by held figures add up along the
        // chain.
        foreach (var (item, bone) in held)
            item.Draw(raster, view, this, Anchor(bone) * place);
    }

    /// <summary>Items lie in the wearer's axes at rest and follow their bone from there.</summary>
    Matrix4x4 Anchor(string bone)
    {
        if (!boneIndex.TryGetValue(bone, out var i))
            return Matrix4x4.Identity;
        // Undoes the bone's rest turn before applying its current matrix. In the rest pose the two
        // turns cancel and the item is simply moved to the bone, keeping the wearer's axes.
        Matrix4x4.Decompose(rest[i], out _, out var turn, out _);
        return Matrix4x4.CreateFromQuaternion(Quaternion.Inverse(turn)) * placed[i];
    }

    Matrix4x4[]? Skin(BmsMesh mesh, Figure? wearer)
    {
        if (mesh.Skin == null)
            return null;
        // A figure with bones of its own, such as a rider, uses them even when it is held.
        var body = bones.Count > 0 ? this : wearer;
        // Clothes that nobody wears keep the form they were cut in.
        if (body == null)
            return null;
        // Takes a vertex from its rest place into the bone's space and out again at the bone's
        // current place. In the rest pose this is the identity, as it is for names the skeleton
        // lacks.
        return [.. mesh.BoneNames.Select(name => body.boneIndex.TryGetValue(name, out var i)
            ? Inverse(body.rest[i]) * body.placed[i]
            : Matrix4x4.Identity)];
    }

    static Matrix4x4 SkinMatrix(BmsMesh mesh, Matrix4x4[] matrices, int vertex)
    {
        var skin = mesh.Skin!;
        // Two bones move a vertex, and the second gets what the first leaves: 0.75 and 0.25. Both
        // indices are looked up even at weight 1, so both must lie within the mesh's bone names.
        var weight = skin.Weights[vertex * 2];
        return matrices[skin.BoneIndices[vertex * 2]] * weight + matrices[skin.BoneIndices[vertex * 2 + 1]] * (1 - weight);
    }

    Matrix4x4[] Matrices(Func<int, (Quaternion Turn, Vector3 Place)> local)
    {
        var matrices = new Matrix4x4[bones.Count];
        for (var i = 0; i < bones.Count; i++)
        {
            var (turn, place) = local(i);
            matrices[i] = Matrix4x4.CreateFromQuaternion(turn) * Matrix4x4.CreateTranslation(place);
            // Parents must come before their children in the list, or the child is multiplied by a
            // matrix that is still all zeros.
            if (bones[i].ParentName.Length > 0)
                matrices[i] *= matrices[boneIndex[bones[i].ParentName]];
        }
        return matrices;
    }

    static Matrix4x4 Inverse(Matrix4x4 matrix) => Matrix4x4.Invert(matrix, out var inverse) ? inverse : Matrix4x4.Identity;

    Part ReadPart(BmsMesh mesh, List<BmtMaterial> materials, string folder)
    {
        var index = materials.FindIndex(each => each.Name == mesh.Material);
        // A mesh has to find its material by exact name; a model that lacks it fails to load here.
        if (index < 0)
            throw new FormatException($"mesh \"{mesh.Name}\" wants the material \"{mesh.Material}\"");
        var material = materials[index];
        var picture = material.DiffuseMapPath == null ? null
            : Ddj.Decode(files[material.IsAbsolutePath ? material.DiffuseMapPath : folder + material.DiffuseMapPath]);
        var light = mesh.LightmapPath == null ? null : Ddj.Decode(files[mesh.LightmapPath]);
        // Dividing by ModelKit.Plain makes a diffuse colour equal to it a tint of 1, which leaves
        // the picture unchanged.
        return new(mesh, picture, light,
            (material.Flag & BmtMaterial.AlphaTested) != 0,
            (material.Flag & BmtMaterial.BothFaces) != 0 || Model.DrawsBothFaces,
            new Vector3(material.Diffuse.R, material.Diffuse.G, material.Diffuse.B) / ModelKit.Plain);
    }

    sealed record Part(BmsMesh Mesh, RgbaImage? Picture, RgbaImage? Light, bool CutOut, bool BothFaces, Vector3 Tint)
    {
        /// <summary>The turn of a view, without its scale and flip of y.</summary>
        public Matrix4x4 Turn(Matrix4x4 view)
        {
            // The length of the first row is the view's scale, provided it is the same on the
            // three axes. A view that scales by 20 and flips y is brought back to 1 and upright,
            // so normals keep their length and light falls from above.
            var scale = new Vector3(view.M11, view.M12, view.M13).Length();
            return view * Matrix4x4.CreateScale(1 / scale, -1 / scale, 1 / scale);
        }
    }
}
