/*
 * Computes points on a line from its start and direction.
 */
using System.Numerics;

namespace ZyrMobile.Engine;

/// <param name="Direction">Of length 1.</param>
public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    /// <summary>
    /// A negative distance gives a point behind Origin.
    /// </summary>
    public Vector3 At(float distance) => Origin + Direction * distance;
}
