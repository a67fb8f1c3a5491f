using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>The booths of those who sell are seen through where they hide the player from his own camera: an awning would fill the screen of whoever is led past behind it.</summary>
sealed class SeeThroughBooths
{
    const int MostPeople = 256;

    /// <summary>No booth reaches farther from its seller.</summary>
    const float Reach = 20;

    /// <summary>What begins so near the player stands beside him or behind him.</summary>
    const float Beside = 6;

    /// <summary>How visible they stay, and how much of them fades in a second.</summary>
    const float Least = 0.25f, Speed = 3;

    readonly Collider[] people = new Collider[MostPeople];
    readonly List<Renderer> parts = [];
    readonly List<ZyrModel> between = [], faded = [];

    /// <param name="who">The player, who knows that he sits in his own.</param>
    public void Look(Vector3 eye, Vector3 player, ZyrEntity? who)
    {
        FindBetween(eye, player, who);
        for (var i = faded.Count - 1; i >= 0; i--)
        {
            var now = ZyrModelAlpha.Of(faded[i]);
            var next = Math.Clamp(now + (between.Contains(faded[i]) ? -Speed : Speed) * Clock.Delta, Least, 1);
            if (next != now)
                ZyrModelAlpha.Set(faded[i], next);
            if (next == 1)
                faded.RemoveAt(i);
        }
    }

    public void ShowAgain()
    {
        foreach (var booth in faded)
            ZyrModelAlpha.Set(booth, 1);
        faded.Clear();
    }

    void FindBetween(Vector3 eye, Vector3 player, ZyrEntity? who)
    {
        between.Clear();
        var way = player - eye;
        var length = way.Length();
        if (!(length > Beside))
            return;
        var ray = new Ray(eye, way / length);
        var found = people.AsSpan(0, Physics.Overlap(new(eye + way / 2, Vector3.Abs(way) / 2 + new Vector3(Reach)), 1u << ZyrEntity.PickLayer, people));
        foreach (var collider in found)
        {
            if (collider.Owner.Get<ZyrEntity>() is not { Booth: { Gone: false } booth } one || one == who || booth.Get<ZyrModel>() is not { } model || !Meets(booth, ray, length - Beside))
                continue;
            between.Add(model);
            if (!faded.Contains(model))
                faded.Add(model);
        }
        found.Clear();
    }

    bool Meets(SceneObject booth, in Ray ray, float length)
    {
        parts.Clear();
        booth.CollectBelow(parts);
        foreach (var part in parts)
            if (part.WorldBounds.Distance(ray) < length)
                return true;
        return false;
    }
}
