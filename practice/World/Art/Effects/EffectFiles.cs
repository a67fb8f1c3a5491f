/*
 * Turns an effect record into the bytes of an effect file. Efp writes the head and then node after
 * node: first the fixed fields, then the optional settings as numbered blocks, of which only those
 * that are set are written. WriteLooks and WriteCourse fill the blocks for appearance and for
 * values that change over time. Fields carry no names in the file, so the order of the writes is
 * the format and must stay in step with the reader.
 */
using ZyrMobile.Effects;

namespace ZyrMobile.Practice.Art;

/// <summary>Writes effect files from the records that the game's reader gives.</summary>
public static class EffectFiles
{
    public static byte[] Efp(EffFile effect)
    {
        var file = new ByteWriter();
        file.Signature(EffFile.Signature);
        file.F32(effect.Scale);
        file.Count(effect.Nodes.Count);
        foreach (var node in effect.Nodes)
        {
            file.String(node.Name);
            file.I32(node.Parent);
            file.U32(node.LifeMs);
            file.F32(node.LifeSpread);
            file.U32((node.MovesWithParent ? EffFile.MovesWithParentBit : 0) | (node.EndsWithParent ? EffFile.EndsWithParentBit : 0));
            file.Value(node.Births);
            // The place in this array, counted from 1, is the number of the block in the file, so
            // entries must not be moved or left out. A setting that is null keeps its place: a
            // node with only Render and Size gives two blocks, numbered 1 and 5.
            Action<ByteWriter>?[] commands =
            [
                node.Render is { } render ? content => WriteLooks(content, render) : null,
                node.Place is { } place ? content =>
                {
                    content.U32((uint)place.Form);
                    content.Value(place.Middle);
                    content.Value(place.HalfSize);
                    content.F32(place.Hollow);
                } : null,
                node.Start is { } start ? content =>
                {
                    content.Value(start.Direction);
                    content.Values<float>([start.Stray, start.Least, start.Greatest, start.FromParent]);
                } : null,
                node.Drift is { } drift ? content =>
                {
                    content.Value(drift.Pull);
                    content.Values<float>([drift.Loss, drift.Circling]);
                    content.Value(drift.Sway);
                    content.F32(drift.SwayRate);
                } : null,
                node.Size is { } size ? content => WriteCourse(content, size) : null,
                node.Color is { } color ? content => WriteCourse(content, color) : null,
                node.Turn is { } turn ? content =>
                {
                    content.Value(turn.Start);
                    content.Value(turn.StartSpread);
                    content.Value(turn.Rate);
                    content.Value(turn.RateSpread);
                } : null,
            ];
            file.Count(commands.Count(command => command != null));
            for (var i = 0; i < commands.Length; i++)
                if (commands[i] is { } write)
                {
                    file.Count(i + 1);
                    file.Sized(write);
                }
        }
        return file.ToArray();
    }

    static void WriteLooks(ByteWriter file, EffectRender render)
    {
        file.U32((uint)render.Kind);
        file.String(render.Texture);
        file.String(render.MeshPath);
        file.String(render.ViewMode);
        file.Value(render.Resource);
        // All four numbers are written even without a slide, so a missing slide looks the same in
        // the file as one of zeros.
        var slide = render.TextureSlide ?? new(0, 0, 0, false);
        file.Values<uint>([slide.Columns, slide.Rows, slide.PictureMs, slide.Repeats ? 1u : 0]);
    }

    /// <summary>
    /// Shared by size and colour, which differ only in the type of the key's value. Keys go out in
    /// the order they have in the course; nothing is sorted here.
    /// </summary>
    static void WriteCourse<T>(ByteWriter file, EffCourse<T> course) where T : unmanaged
    {
        file.F32(course.Spread);
        file.Count(course.Keys.Length);
        foreach (var key in course.Keys)
        {
            file.F32(key.At);
            file.Value(key.Value);
        }
    }
}
