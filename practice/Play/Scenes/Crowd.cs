/*
 * Builds a number of characters in a loose grid and keeps their models in People, all within the
 * constructor. Dress, arms, motion and scatter follow from a person's index by remainders and
 * sines, without a random generator, so that the same count gives the same crowd. The game's files
 * must be open beforehand, as the data is loaded from them.
 */
using ZyrMobile.Data;
using ZyrMobile.Stage;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Practice.Play.Scenes;

/// <summary>Many people of the practice world, each dressed and armed, each busy with something.</summary>
public sealed class Crowd
{
    const float Apart = 16;

    static readonly (uint Body, bool West, bool Woman)[] Bodies =
    [
        (Names.Objects.ManEast, false, false), (Names.Objects.WomanEast, false, true),
        (Names.Objects.ManWest, true, false), (Names.Objects.WomanWest, true, true),
    ];
    static readonly uint[][] EastArms = [[Names.Objects.Sword, Names.Objects.Shield], [Names.Objects.Bow], [Names.Objects.Staff]];
    static readonly uint[][] WestArms = [[Names.Objects.WestSword, Names.Objects.WestShield], [Names.Objects.WestBow], [Names.Objects.WestStaff]];
    static readonly uint[] Motions =
    [
        Names.Motions.Stand, Names.Motions.Run, Names.Motions.Walk, Names.Motions.Attack1, Names.Motions.Ready, Names.Motions.Stand, Names.Motions.Walk,
    ];

    public List<ZyrModel> People { get; } = [];

    public Crowd(int count)
    {
        var data = GameData.Load(ClientFiles.Files);
        // Makes the grid wider than deep, about 1.6 to 1: 200 people give the root of 320, rounded
        // up to 18 columns, and so 12 rows.
        var side = (int)MathF.Ceiling(MathF.Sqrt(count * 1.6f));
        for (var i = 0; i < count; i++)
        {
            var (body, west, woman) = Bodies[i % Bodies.Length];
            var clothes = Names.Objects.ClothesOf(west, woman, west ? i / 4 % 3 : 0);
            // Arms change with every third person but bodies with each, so the two do not run in
            // step: persons 0 and 4 share a body, yet one has a sword and the other a bow.
            var arms = (west ? WestArms : EastArms)[i / 3 % 3];
            uint[] capes = i % 5 == 0 ? [Names.Objects.Cape] : [];
            var person = ZyrActors.BuildCharacter(data, body, [clothes, clothes + 1, clothes + 2, .. arms], capes);
            // Not quite in rank and file.
            var (x, z) = (i % side - side / 2f, i / side);
            // Moves a person by at most 0.3 of the spacing, so neighbours in a row keep at least
            // 0.4 of it, or 6.4, between them.
            var shift = new Vector2(MathF.Sin(i * 12.9898f), MathF.Sin(i * 78.233f)) * 0.3f;
            person.Transform.LocalPosition = new((x + shift.X) * Apart, 0, (z + shift.Y) * Apart);
            person.Transform.LocalRotation = Space.Turn(0, MathF.Sin(i * 3.7f) * 50, 0);
            person.Transform.LocalScale = new(BodyShape.HeightOfStep(i * 7 % 5));
            person.Play(Motions[i % Motions.Length], true, i * 137 % 900);
            person.Animator!.OnlyWhenVisible = true;
            People.Add(person);
        }
    }
}
