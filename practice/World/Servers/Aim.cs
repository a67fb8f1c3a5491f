namespace ZyrMobile.Practice.Servers;

public enum AimKind : byte { Thing, Person, Pet, Letter }

/// <summary>Whom or what a request aims, or a player means.</summary>
/// <param name="Which">Tells it from all others of its kind; of what lies in stacks one is as good as another.</param>
/// <param name="Looks">As people would say it. It may change: a sword gets better.</param>
public readonly record struct Aim(AimKind Kind, string Which, string? Looks = null)
{
    public bool Equals(Aim other) => (Kind, Which) == (other.Kind, other.Which);
    public override int GetHashCode() => HashCode.Combine(Kind, Which);
    public override string ToString() => Looks ?? Which;
}
