using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Draws the faces of party members, one after the other: each is a picture taken once of somebody who looks like that.</summary>
[UpdateOrder(late: FrameOrder.Preview)]
public sealed class QuickPartyFaces : Component
{
    /// <summary>A motion needs some frames until its pose is whole.</summary>
    const int SettleFrames = 2;

    const float Near = 1, Far = 6000;

    readonly List<Face> faces = [];
    Face? drawing;
    int settle;

    public GameData? Data { get; set; }

    /// <returns>The face's number.</returns>
    public int Add(Picture image)
    {
        image.IsEnabled = false;
        faces.Add(new(image));
        return faces.Count - 1;
    }

    /// <summary>Shows somebody's face as soon as it is drawn.</summary>
    /// <param name="refObjId">His row in the game files; 0 for nobody.</param>
    public void Show(int index, uint refObjId)
    {
        if ((uint)index >= (uint)faces.Count || faces[index] is var face && face.RefObjId == refObjId && (face.Dirty || face.IsDrawn))
            return;
        (face.RefObjId, face.Dirty, face.Reading) = (refObjId, true, null);
    }

    protected override void LateUpdate()
    {
        if (drawing != null)
        {
            if (settle-- > 0)
                return;
            Finish(drawing);
            drawing = null;
            return;
        }
        foreach (var face in faces)
        {
            if (face.Dirty && IsRead(face))
            {
                Begin(face);
                return;
            }
        }
    }

    protected override void Destroyed()
    {
        foreach (var face in faces)
            face.Camera?.Dispose();
        faces.Clear();
    }

    // Files are read on a worker; meanwhile the next face may be ready.
    bool IsRead(Face face)
    {
        if (Data == null || face.RefObjId == 0 || ZyrActors.IsReady(Data, face.RefObjId, null, null))
            return true;
        face.Reading ??= ZyrActors.PrefetchAsync(Data, face.RefObjId, null, null);
        return face.Reading.IsCompleted;
    }

    void Begin(Face face)
    {
        (face.Dirty, face.Reading) = (false, null);
        if (Build(face.RefObjId) is not { } model)
        {
            face.Clear();
            return;
        }
        face.Camera ??= new("Quick party face", null)
        {
            Camera = { FieldOfView = QuickPartyRules.FaceFieldOfView, Near = Near, Far = Far, ClearColor = new(0, 0, 0, 1) },
        };
        face.Camera.SetModel(model);
        SkillFacing.Direction(QuickPartyRules.FaceModelYaw, out var x, out var z);
        model.Transform.SetLocal(face.Camera.Stage, Space.LookAlong(new(-x, 0, -z)), model.Transform.LocalScale);
        model.Play(QuickPartyRules.FacePoseType, loop: true);
        (drawing, settle) = (face, SettleFrames);
    }

    void Finish(Face face)
    {
        var camera = face.Camera!;
        if (!camera.Model.Lives() || !camera.Fit(QuickPartyRules.FaceTextureSize, QuickPartyRules.FaceTextureSize))
        {
            camera.SetModel(null);
            face.Clear();
            return;
        }
        var model = camera.Model;
        // Everybody at the same moment of his motion.
        model.Play(QuickPartyRules.FacePoseType, loop: true, QuickPartyRules.FacePoseMs);
        var head = model.Skeleton?.Bones.GetValueOrDefault("Bip01 Head")?.Transform.Position ?? model.Transform.Position;
        var target = head - camera.Stage + new Vector3(0, QuickPartyRules.FaceHeadRaise, 0);
        QuickPartyRules.Orbit(QuickPartyRules.FacePitch, QuickPartyRules.FaceYaw, QuickPartyRules.FaceRoll, QuickPartyRules.FaceDistance, out var offset, out _);
        camera.Look(target + offset, target);
        camera.Draw();
        camera.SetModel(null);
        (face.Image.Texture, face.Image.Color, face.Image.IsEnabled) = (camera.Texture, Vector4.One, true);
    }

    ZyrModel? Build(uint refObjId)
    {
        if (refObjId == 0 || Data == null)
            return null;
        try
        {
            return ZyrActors.BuildCharacter(Data, refObjId);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] quick party face {refObjId}: {failure.Message}");
            return null;
        }
    }

    sealed class Face(Picture image)
    {
        public Picture Image { get; } = image;
        public ModelPicture? Camera { get; set; }
        public uint RefObjId { get; set; }
        public bool Dirty { get; set; }
        public Task? Reading { get; set; }
        public bool IsDrawn => Image.IsEnabled;

        /// <summary>Shows a black face.</summary>
        public void Clear() => (Image.Texture, Image.Color, Image.IsEnabled) = (null, new(0, 0, 0, 1), true);
    }
}
