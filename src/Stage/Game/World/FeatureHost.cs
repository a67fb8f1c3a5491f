using System.Collections;
using System.Diagnostics;
using System.Text;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The features of one stay in the world, in their order. One that fails is logged and gone, the others go on.</summary>
public sealed class FeatureHost(WorldServices services, PacketRouter router)
{
    /// <summary>Attaching goes on in the next frame after so many milliseconds.</summary>
    public const long EntrySliceMs = 150;

    // What counts as slow, and how long the line about it may get.
    const long SlowMs = 20, LargeMegabytes = 16;
    const int SlowLineLength = 900;

    readonly List<IWorldFeature> features = [];

    /// <summary>The first attached feature of that type.</summary>
    public T? Find<T>() where T : class, IWorldFeature
    {
        foreach (var feature in features)
            if (feature is T wanted)
                return wanted;
        return null;
    }

    /// <summary>Attaches them over several frames.</summary>
    public IEnumerator Attach(IEnumerable<IWorldFeature?> wanted)
    {
        var slow = new StringBuilder();
        var slice = Stopwatch.StartNew();
        foreach (var feature in wanted)
        {
            if (feature == null)
                continue;
            Attach(feature, slow);
            if (slice.ElapsedMilliseconds < EntrySliceMs)
                continue;
            yield return null;
            slice.Restart();
        }
        if (slow.Length > 0)
            Log.Info($"[ZyrMobile] world entry: features over {SlowMs} ms or {LargeMegabytes} MB: {slow}");
    }

    /// <summary>Once a frame.</summary>
    public void Tick()
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.Features);
        var seconds = Clock.Delta;
        for (var i = 0; i < features.Count; i++)
        {
            var feature = features[i];
            try
            {
                using (ZyrFrameProbe.Item(feature))
                    feature.Tick(seconds);
            }
            catch (Exception failure)
            {
                Log.Error($"[ZyrMobile] feature {feature.GetType().Name} stopped", failure);
                Detach(feature);
                features.Remove(feature);
                i--;
            }
        }
    }

    /// <summary>Ends them all, the last one first.</summary>
    public void Detach()
    {
        for (var i = features.Count - 1; i >= 0; i--)
            Detach(features[i]);
        features.Clear();
    }

    void Attach(IWorldFeature feature, StringBuilder slow)
    {
        const int megabyteBits = 20;
        var (began, heap) = (Clock.Ticks, GC.GetTotalMemory(false));
        var (files, read, pictures, decoded) = (ClientFiles.Reads, ClientFiles.ReadBytes, ZyrUiTextures.Decoded, ZyrUiTextures.DecodedBytes);
        ZyrUiTextures.ResetBiggest();
        try
        {
            feature.Attach(services, router);
            features.Add(feature);
        }
        catch (Exception failure)
        {
            Log.Error($"[ZyrMobile] feature {feature.GetType().Name} could not start", failure);
            Detach(feature);
            return;
        }
        var (ms, megabytes) = ((long)Stopwatch.GetElapsedTime(began).TotalMilliseconds, Math.Max(0, GC.GetTotalMemory(false) - heap) >> megabyteBits);
        if ((ms >= SlowMs || megabytes >= LargeMegabytes) && slow.Length < SlowLineLength)
            slow.Append($"{feature.GetType().Name} {ms} ms {megabytes} MB ({ClientFiles.Reads - files} files {ClientFiles.ReadBytes - read >> megabyteBits} MB, ")
                .Append($"{ZyrUiTextures.Decoded - pictures} pictures {ZyrUiTextures.DecodedBytes - decoded >> megabyteBits} MB, biggest {ZyrUiTextures.Biggest ?? "-"}), ");
    }

    static void Detach(IWorldFeature feature)
    {
        try
        {
            feature.Detach();
        }
        catch (Exception failure)
        {
            Log.Error($"[ZyrMobile] feature {feature.GetType().Name} could not leave", failure);
        }
    }
}
