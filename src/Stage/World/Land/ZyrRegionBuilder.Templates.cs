using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>Each model that stands on the map is built once, out of sight, and copied to its places.</summary>
partial class ZyrRegionBuilder
{
    // Models that can't be built stay here without an object.
    readonly Dictionary<string, Template> templates = new(StringComparer.OrdinalIgnoreCase);
    readonly List<Template> pending = [];

    public int Templates => templates.Count;
    /// <summary>Models whose colliders are still being made.</summary>
    public int PendingCollisions => pending.Count;

    /// <summary>The paths of all models built so far.</summary>
    public IReadOnlySet<string> KnownTemplates() => templates.Keys.ToHashSet(StringComparer.OrdinalIgnoreCase);

    public bool HasTemplate(string? path) => path != null && templates.ContainsKey(path);

    public bool TemplatePending(string? path) => path != null && templates.GetValueOrDefault(path) is { Jobs.Count: > 0 };

    /// <summary>The model to copy, for one use more. Null when there is none, or not yet.</summary>
    /// <param name="isPending">Its colliders are still being made: ask again.</param>
    public SceneObject? AcquireTemplate(string path, out bool isPending)
    {
        var template = templates.GetValueOrDefault(path) ?? BuildTemplate(path);
        isPending = template.Jobs.Count > 0;
        if (isPending || template.Model == null)
            return null;
        template.Uses++;
        return template.Model;
    }

    /// <summary>One use less; the model goes with the last.</summary>
    public void ReleaseTemplate(string path)
    {
        if (!templates.TryGetValue(path, out var template) || template.Uses == 0 || --template.Uses > 0)
            return;
        template.Model?.Destroy();
        templates.Remove(path);
    }

    /// <summary>A model that was built but never copied goes.</summary>
    public void DropUnusedTemplate(string path)
    {
        if (!templates.TryGetValue(path, out var template) || template.Uses > 0 || template.Model == null)
            return;
        template.Jobs.ForEach(static job => job.Cancel());
        pending.Remove(template);
        template.Model.Destroy();
        templates.Remove(path);
    }

    /// <summary>Puts finished colliders in their places; once a frame.</summary>
    public void PumpCollision()
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.Collision);
        for (var i = pending.Count - 1; i >= 0; i--)
        {
            var jobs = pending[i].Jobs;
            for (var job = jobs.Count - 1; job >= 0; job--)
                if (jobs[job].Advance())
                    jobs.RemoveAt(job);
            if (jobs.Count == 0)
                pending.RemoveAt(i);
        }
    }

    /// <summary>Lets a copy move as its model does, each from another moment on.</summary>
    public static void StartAnimations(SceneObject instance)
    {
        var models = new List<ZyrModel>();
        instance.CollectBelow(models, inactiveToo: true);
        foreach (var model in models)
            if (model.Animator != null && model.Resource.Animations is [var first, ..] && ZyrAnimationCache.Get(first) is { } clip)
            {
                model.Animator.OnlyWhenVisible = true;
                // One without a length is a pose.
                model.Animator.Play(clip, loop: clip.DurationMs > 0, Random.Shared.NextSingle() * clip.DurationMs);
            }
    }

    void DisposeTemplates()
    {
        foreach (var template in pending)
            template.Jobs.ForEach(static job => job.Cancel());
        pending.Clear();
        templates.Clear();
        templateRoot.Destroy();
    }

    Template BuildTemplate(string path)
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.ObjectTemplate);
        var template = templates[path] = new(BuildModel(path));
        if (template.Model == null)
            return template;
        template.Model.Attach(templateRoot);
        var renderers = new List<Renderer>();
        template.Model.CollectBelow(renderers, inactiveToo: true);
        foreach (var renderer in renderers)
            renderer.Owner.Layer = SceneryLayer;

        var models = new List<ZyrModel>();
        template.Model.CollectBelow(models, inactiveToo: true);
        foreach (var model in models)
        {
            AddFloor(model, template.Jobs);
            if (TerrainColliders)
                AddCameraMeshes(model, template.Jobs);
        }
        if (template.Jobs.Count > 0)
            pending.Add(template);
        return template;
    }

    /// <summary>The model of a resource or of a compound; null, and a line in the log, when it can't be built.</summary>
    /// <param name="what">It, for the log.</param>
    /// <param name="whole">Nothing of a compound is shown when one of its parts can't be built.</param>
    internal static SceneObject? BuildModel(string path, string what = "Map object", bool whole = false)
    {
        SceneObject? compound = null;
        try
        {
            if (!path.EndsWith(".cpd", StringComparison.OrdinalIgnoreCase))
                return ZyrModelBuilder.BuildResource(path).Owner;
            compound = new(Path.GetFileNameWithoutExtension(path.Replace('\\', '/')));
            foreach (var part in ZyrResources.Compound(path))
                ZyrModelBuilder.BuildResource(part).Owner.Attach(compound);
        }
        catch (Exception failure)
        {
            Log.Warning($"{what} {path}: {failure.Message}");
            if (whole)
            {
                compound?.Destroy();
                compound = null;
            }
        }
        return compound;
    }

    void AddFloor(ZyrModel model, List<ZyrNavObject.Pending> jobs)
    {
        if (model.Resource.CollisionPath is not { Length: > 0 } path)
            return;
        if (TerrainColliders)
        {
            jobs.Add(ZyrNavObject.Pending.ForFloor(model.Owner, path, model.Owner.Name));
            return;
        }
        try
        {
            ZyrNavObject.Build(model.Owner, ZyrResources.TakeMesh(path)?.Nav, model.Owner.Name);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] collision {path}: {failure.Message}");
        }
    }

    static void AddCameraMeshes(ZyrModel model, List<ZyrNavObject.Pending> jobs)
    {
        for (var i = 0; i < Math.Min(model.Resource.Meshes.Count, model.BaseParts.Count); i++)
        {
            var mesh = model.Resource.Meshes[i];
            if (mesh is { HasFlag: true, Flag: 0 } || model.BaseParts[i] is not { Mesh: not null } renderer)
                continue;
            var box = ZyrMeshCache.Info(mesh.Path)?.Box;
            renderer.Owner.Add<ZyrCameraMesh>(marked =>
            {
                marked.Path = ClientFiles.Normalize(mesh.Path);
                if (box is [var x0, var y0, var z0, var x1, var y1, var z1] && float.IsFinite(x0 + y0 + z0 + x1 + y1 + z1))
                    (marked.HasBox, marked.BoxMin, marked.BoxMax) = (true, new(x0, y0, z0), new(x1, y1, z1));
            });
            jobs.Add(ZyrNavObject.Pending.ForBlocker(renderer.Owner, mesh.Path));
        }
    }

    sealed class Template(SceneObject? model)
    {
        public SceneObject? Model { get; } = model;
        public List<ZyrNavObject.Pending> Jobs { get; } = [];
        public int Uses { get; set; }
    }
}
