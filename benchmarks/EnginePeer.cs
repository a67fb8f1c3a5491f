/*
 * Draws one named scene with Raylib, times it and prints "frame " and the milliseconds, which
 * Engine.PeerTime reads. Run opens the window, picks the action that draws the scene and calls it
 * within each timed frame. Crates and Crowd take their meshes, places and poses from EngineScenes,
 * and Crowd converts them to Raylib's right-handed space. The structs at the end overlay Raylib's
 * own, so bones and poses can be written straight into its memory.
 */
using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace ZyrMobile.Bench;

/// <summary>The peer's side of the engine's scenes, in a process of its own: two contexts don't share one well.</summary>
static unsafe class EnginePeer
{
    public static int Run(string scene)
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.Error);
        // The window comes before the scene, since building a scene uploads meshes and textures
        // and needs the graphics context that opens here.
        Raylib.InitWindow(EngineScenes.Side, EngineScenes.Side, "peer");
        Action<int> draw = scene switch
        {
            "crates" => Crates(),
            "crowd" => Crowd(),
            "interface" => Interface.Peer(fills: false),
            "filled interface" => Interface.Peer(fills: true),
            _ => throw new ArgumentException($"no scene {scene}"),
        };
        var frame = 0;
        var ms = Measure.Ms(() =>
        {
            Raylib.BeginDrawing();
            Raylib.ClearBackground(Color.Black);
            draw(++frame);
            Raylib.EndDrawing();
            // The pixels come back in memory that Raylib allocated, so they are handed back to it
            // in each frame.
            Raylib.MemFree(Rlgl.ReadScreenPixels(1, 1)); // Waits until all is drawn.
        }, 100);
        // Written without regard to the machine's culture, as PeerTime parses it; a decimal comma
        // would be misread there.
        Console.WriteLine("frame " + ms.ToString(CultureInfo.InvariantCulture));
        Raylib.CloseWindow();
        return 0;
    }

    static Action<int> Crates()
    {
        var camera = new Camera3D(new(0, 25, 60), Vector3.Zero, Vector3.UnitY, 60, CameraProjection.Perspective);
        var mesh = Raylib.GenMeshCube(1, 1, 1);
        var material = Checked();
        return frame =>
        {
            Raylib.BeginMode3D(camera);
            for (var i = 0; i < EngineScenes.Crates; i++)
            {
                var (at, turn) = EngineScenes.Crate(i, frame);
                var place = Matrix4x4.CreateFromQuaternion(turn);
                place.Translation = at;
                // System.Numerics keeps the translation in the last row and Raylib in the last
                // column, hence the transpose.
                Raylib.DrawMesh(mesh, material, Matrix4x4.Transpose(place));
            }
            Raylib.EndMode3D();
        };
    }

    // Its usual road: poses recorded for each frame, vertices bent by the processor and uploaded.
    static Action<int> Crowd()
    {
        var camera = new Camera3D(new(0, 0, 20), Vector3.Zero, Vector3.UnitY, 60, CameraProjection.Perspective);
        var material = Checked();
        // One set of bones and one rest pose serve all models and the motion, since none of them
        // changes after this loop.
        var bones = Alloc<BoneInfo>(EngineScenes.Bones);
        var bind = Alloc<Joint>(EngineScenes.Bones);
        for (var bone = 0; bone < EngineScenes.Bones; bone++)
        {
            bones[bone].Parent = bone - 1;
            bind[bone] = new(new(0, bone * 0.2f, 0), Quaternion.Identity, Vector3.One);
        }
        var poses = (Joint**)Raylib.MemAlloc((uint)(EngineScenes.Frames * sizeof(Joint*)));
        for (var frame = 0; frame < EngineScenes.Frames; frame++)
        {
            poses[frame] = Alloc<Joint>(EngineScenes.Bones);
            // Raylib wants each joint's place in the model, while Bend tells a turn against the
            // bone below, so both are summed up along the chain. The place is moved before the
            // bone's own bend is added: a bone's bend shifts the bones after it, not itself.
            var (at, turn) = (Vector3.Zero, Quaternion.Identity);
            for (var bone = 0; bone < EngineScenes.Bones; bone++)
            {
                at += Vector3.Transform(new(0, bone == 0 ? 0 : 0.2f, 0), turn);
                turn *= EngineScenes.Bend(bone, frame);
                poses[frame][bone] = new(at, turn, Vector3.One);
            }
        }
        var recorded = new Motion { BoneCount = EngineScenes.Bones, FrameCount = EngineScenes.Frames, Bones = bones, Poses = poses };
        // The memory is reread as Raylib's struct, so Motion's fields must keep the order and
        // sizes of ModelAnimation.
        var motion = *(ModelAnimation*)&recorded;
        var models = new Model[EngineScenes.Characters];
        for (var i = 0; i < models.Length; i++)
        {
            // Each character gets a mesh of its own, because the bent vertices are written into
            // the mesh's buffers and a shared one would hold just one pose.
            var model = Raylib.LoadModelFromMesh(Body());
            // The overlay writes into the local variable, so this must happen before the model is
            // copied into the array.
            var rig = (Rig*)&model;
            rig->BoneCount = EngineScenes.Bones;
            rig->Bones = bones;
            rig->BindPose = bind;
            models[i] = model;
        }
        return frame =>
        {
            Raylib.BeginMode3D(camera);
            for (var i = 0; i < models.Length; i++)
            {
                Raylib.UpdateModelAnimation(models[i], motion, (frame + i) % EngineScenes.Frames);
                var at = EngineScenes.Character(i);
                // Mirrored in z: a character at 5, seen from -20 by the other engine, stands at -5
                // and is seen from 20 here, 25 away in both.
                Raylib.DrawMesh(models[i].Meshes[0], material, Matrix4x4.Transpose(Matrix4x4.CreateTranslation(at with { Z = -at.Z })));
            }
            Raylib.EndMode3D();
        };
    }

    static Mesh Body()
    {
        var body = EngineScenes.Body();
        var count = body.Positions.Length;
        var mesh = new Mesh(count, body.Indices.Length / 3) { BoneCount = EngineScenes.Bones };
        mesh.AllocVertices();
        mesh.AllocNormals();
        mesh.AllocTexCoords();
        mesh.AllocIndices();
        body.Positions.CopyTo(mesh.VerticesAs<Vector3>());
        body.Normals.CopyTo(mesh.NormalsAs<Vector3>());
        body.Uvs.CopyTo(mesh.TexCoordsAs<Vector2>());
        // Swapping the second and third corner reverses the winding, 0, 1, 2 becoming 0, 2, 1,
        // since Raylib takes counter-clockwise triangles for front faces and culls the others.
        for (var i = 0; i < body.Indices.Length; i += 3)
            (mesh.Indices[i], mesh.Indices[i + 1], mesh.Indices[i + 2]) = (body.Indices[i], body.Indices[i + 2], body.Indices[i + 1]);
        mesh.AnimVertices = Alloc<float>(count * 3);
        mesh.AnimNormals = Alloc<float>(count * 3);
        // Raylib keeps four bones a vertex and the body has two, so the last two keep the zero
        // weight that Alloc left. Bone numbers end at 59 and fit a byte.
        mesh.BoneIds = Alloc<byte>(count * 4);
        mesh.BoneWeights = Alloc<float>(count * 4);
        for (var i = 0; i < count; i++)
            for (var pair = 0; pair < 2; pair++)
                (mesh.BoneIds[i * 4 + pair], mesh.BoneWeights[i * 4 + pair]) = ((byte)body.BonePairs[i * 2 + pair], body.Weights[i * 2 + pair]);
        body.Positions.CopyTo(new Span<Vector3>(mesh.AnimVertices, count));
        body.Normals.CopyTo(new Span<Vector3>(mesh.AnimNormals, count));
        mesh.BoneMatrices = Alloc<Matrix4x4>(EngineScenes.Bones);
        // Uploading comes after the arrays are filled. It writes the device's handles into the
        // mesh, so the struct is returned only afterwards; true asks for buffers that are
        // rewritten often.
        Raylib.UploadMesh(ref mesh, true);
        return mesh;
    }

    static Material Checked()
    {
        var material = Raylib.LoadMaterialDefault();
        var pixels = EngineScenes.Checks(64);
        // The pixels need to stay pinned only until the texture is loaded, as loading copies them
        // to the device.
        fixed (byte* first = pixels)
        {
            var image = new Image { Data = first, Width = 64, Height = 64, Mipmaps = 1, Format = PixelFormat.UncompressedR8G8B8A8 };
            Raylib.SetMaterialTexture(ref material, MaterialMapIndex.Albedo, Raylib.LoadTextureFromImage(image));
        }
        return material;
    }

    /// <summary>
    /// Gives cleared memory from Raylib's own allocator, so that entries nobody sets read as zero
    /// and Raylib may free what its structs point to.
    /// </summary>
    static T* Alloc<T>(int count) where T : unmanaged
    {
        var memory = Raylib.MemAlloc((uint)(count * sizeof(T)));
        new Span<byte>(memory, count * sizeof(T)).Clear();
        return (T*)memory;
    }

    // As they lie in memory: the peer's own fields can't be set.
    record struct Joint(Vector3 Place, Quaternion Turn, Vector3 Scale);

    /// <summary>
    /// Covers just the members that are set. The offsets hold for 64-bit pointers: the int at 96 is
    /// padded to 104, where the first pointer lies.
    /// </summary>
    [StructLayout(LayoutKind.Explicit)]
    struct Rig
    {
        [FieldOffset(96)] public int BoneCount;
        [FieldOffset(104)] public BoneInfo* Bones;
        [FieldOffset(112)] public Joint* BindPose;
    }

    /// <summary>
    /// Two ints fill eight bytes, so with 64-bit pointers no gap arises before Bones.
    /// </summary>
    [StructLayout(LayoutKind.Sequential)]
    struct Motion
    {
        public int BoneCount, FrameCount;
        public BoneInfo* Bones;
        public Joint** Poses;
        public fixed byte Name[32];
    }
}
