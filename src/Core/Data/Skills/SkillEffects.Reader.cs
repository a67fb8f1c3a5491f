/*
 * Turns the text of the skill effect file into a SkillEffects in one pass. Read moves the shared
 * row from line to line; a section line picks the method that takes the rows after it and the
 * number of cells they need. AddCharacter, AddAniSet and AddEffect each build one object from the
 * current row and store it by key. Animation sets and effect rows are also listed in file order,
 * which IndexSkills replays later. Cells are views into the current line, so whatever outlives it
 * is made a string or a number at once.
 */
using System.Globalization;
using ZyrMobile.Effects;
using ZyrMobile.Formats;
using ZyrMobile.IO;

namespace ZyrMobile.Data;

public sealed partial class SkillEffects
{
    const string NoEffect = "none", NotMoving = "MOV_NONE", Moves = "AT_MOV_";

    /// <summary>Reads the sections of the file. Rows that are too short are left out, bad cells keep their default.</summary>
    sealed class Reader(TextRow row)
    {
        /// <summary>
        /// Limits for angles, in degrees (3600 is ten turns), and for speeds and distances.
        /// </summary>
        const float Turns = 3600, Far = 100_000;

        /// <summary>
        /// Filled by the Add methods and handed out by Read itself, not as a copy, so a reader
        /// serves for one pass.
        /// </summary>
        readonly SkillEffects read = new();
        // Keys, words, bones and files repeat in most rows.
        readonly StringPool texts = new();
        /// <summary>
        /// Scratch space for Joined; each call overwrites the result of the one before.
        /// </summary>
        char[] path = new char[256];
        int line;

        public SkillEffects Read()
        {
            (int Cells, Action? Add) section = default;
            for (var at = 0; at < row.CharCount;)
            {
                var rest = row.All[at..];
                var length = rest.IndexOf('\n') is >= 0 and var found ? found : rest.Length;
                // The row gets the line without its carriage return, but the position moves on by
                // the full length: for "ab\r\ncd" the row is set to 0 and 2, and the next line
                // starts at 4. A last line without a line feed puts the position past the end,
                // which ends the loop.
                row.SetLine(at, rest[..length].TrimEnd('\r').Length);
                at += length + 1;
                line++;
                // An unknown section has no Add method, so its rows are passed over until a known
                // one starts, as are rows before the first section. The cell minimum lets the Add
                // methods index the row directly below it; cells beyond it must go through Cell or
                // a count check.
                if (row.Line.StartsWith("#section"))
                    section = Section();
                else if (section.Add is not null && !TextCell.Skipped(row) && row.Count >= section.Cells)
                    section.Add();
            }
            return read;
        }

        (int Cells, Action? Add) Section() => Cell(1) switch
        {
            "characterInfo" => (10, AddCharacter),
            "skillaniset2" => (20, AddAniSet),
            "skilleffectset" => (23, AddEffect),
            _ => default,
        };

        void AddCharacter()
        {
            var code = Cell(0);
            if (code.IsEmpty)
                return;
            var info = new CharacterEffectInfo
            {
                Code = code.ToString(),
                Type = texts.Of(Cell(1)),
                Size = float.TryParse(row[2], NumberStyles.Float, CultureInfo.InvariantCulture, out var size) ? size : 1,
                RideType = MonsterRides.RideTypeOf(row[3]),
                Ride = Name(4),
                DieModel = Name(5),
                DieEffect = Name(6),
                DamagePos = Vector(8),
                BloodEffect = Effect(9),
                DeadFlash = Cell(10).Equals("DEFFECT_FLASH", StringComparison.OrdinalIgnoreCase),
                EnvironmentFlags = FixedSky.ParseFlags(Cell(11)),
                Music = FixedSky.ParseMusic(Cell(11)),
                RangedOffset = (short)LeadingInt(Cell(12)),
            };
            // A later row with the same code replaces this one, while FirstCharacterCode stays
            // with the first.
            read.Characters[info.Code] = info;
            read.FirstCharacterCode ??= info.Code;
        }

        void AddAniSet()
        {
            var key = texts.Of(Cell(2));
            if (key == "")
                return;
            // Only an exact 0 switches a row off. Its key is remembered because IndexSkills makes
            // no id for effect rows whose key is known only from here.
            if (Cell(0) is "0")
            {
                read.DisabledAniSets.Add(key);
                return;
            }
            // Rows may end after cell 19. A missing cell 25 then leaves AttackSkill false, but a
            // missing cell 26 leaves Blood true, as only 0 denies it.
            var set = new SkillAniSet
            {
                Group = key,
                Line = line,
                LastLine = line,
                Priority = Byte(3),
                HideWeapon = Byte(5),
                AniGroup = texts.Of(Cell(6)),
                Ready = SkillAnimations.ParseList(row[7]),
                Wait = SkillAnimations.ParseList(row[8]),
                Shot = SkillAnimations.ParseList(row[9]),
                ActReady = SkillAnimations.ParseList(row[10]),
                ActWait = SkillAnimations.ParseList(row[11]),
                ActShot = SkillAnimations.ParseList(row[12]),
                DefenseEffect = Effect(13),
                DamageEffect = Effect(14),
                ArrowTail = Effect(20),
                ArrowForce = Effect(21),
                Waist = SkillWaist.Parse(Cell(24)),
                AttackSkill = Cell(25) is "1",
                Blood = Cell(26) is not "0",
            };
            if (row.Count > 23)
            {
                set.SkillObject = SkillObjects.Parse(row[23], out var kind);
                set.SkillObjectKind = kind;
            }
            if (Cell(18) is not ("" or NoEffect))
                ReadTrail(set);

            // Further rows of a key are merged into its first set, so each list holds one set and
            // aniOrder names it once, at the place of its first row.
            if (read.AniSets.TryGetValue(key, out var known))
                known[0].Merge(set);
            else
            {
                read.AniSets[key] = [set];
                read.aniOrder.Add(set);
            }
        }

        void ReadTrail(SkillAniSet set)
        {
            set.TrailTexture = @"textures\" + Cell(18).ToString();
            set.TrailLifeMs = (byte)RefObjectTable.Int(row[15]);
            set.TrailAdditive = Cell(17).Equals("ONE", StringComparison.OrdinalIgnoreCase);
            // Three commas mean four channels, read in the order alpha, red, green, blue; with any
            // other count the colour keeps its defaults.
            if (row[16].Count(',') != 3)
                return;
            var channels = new CellParts(row[16]);
            set.TrailA = Byte(channels.Next());
            set.TrailR = Byte(channels.Next());
            set.TrailG = Byte(channels.Next());
            set.TrailB = Byte(channels.Next());
        }

        void AddEffect()
        {
            var key = texts.Of(Cell(1));
            if (key is "" or "-" || key.Equals(NoEffect, StringComparison.OrdinalIgnoreCase))
                return;
            // Unknown words give -1 for Phase and ActType, with the word itself kept beside them.
            // CreateCount stays within 1 to 8, so 0 becomes 1 and 12 becomes 8.
            var effect = new SkillEffectRow
            {
                Line = line,
                AniType = texts.Of(Cell(2)),
                Phase = SkillAniType.Parse(row[2]),
                HitIndex = Math.Max(RefObjectTable.Int(row[3]), 0),
                DamageEvent = IsDamageEvent(row[4]),
                HasResultMask = !IsNone(Cell(5)),
                ScaleMode = SkillScaleMode.Parse(row[6]),
                Id = Byte(7),
                Trade = Byte(9),
                Kill = Byte(10),
                CreateCount = Math.Clamp(RefObjectTable.Int(row[11]), 1, 8),
                Attach = texts.Of(Cell(13)),
                ActType = SkillAttach.Parse(row[13]),
                StartBone = Name(19),
                StartOffset = Vector(20),
                TargetBone = Name(21),
                TargetOffset = Vector(22),
                SoundBegin = Sound(26),
                SoundEnd = Sound(27),
            };
            // Needs Attach, which the initializer above has set.
            ReadMovement(effect);
            ReadResource(effect);
            ReadRotation(effect);
            ReadScript(effect);

            // Rows are kept even if no animation set has their key yet: IndexSkills adds all sets
            // before any row, so the order of sections doesn't matter there.
            if (!read.Rows.TryGetValue(key, out var rows))
                read.Rows[key] = rows = [];
            rows.Add(effect);
            read.rowOrder.Add((key, effect));
        }

        void ReadMovement(SkillEffectRow effect)
        {
            var fades = new CellParts(row[12]);
            // Clamped before the cast, so that large numbers can't overflow; only the fade-out may
            // be negative.
            effect.FadeInMs = (int)Math.Clamp(fades.NextFloat(), 0, 60_000);
            effect.FadeOutMs = (int)Math.Clamp(fades.NextFloat(), short.MinValue, short.MaxValue);

            var movement = new CellParts(row[14]);
            effect.Movement = texts.Of(movement.Next());
            effect.DelayMs = Math.Clamp(movement.NextFloat(), 0, 10_000);
            var speed = movement.NextFloat();
            effect.Speed = Math.Clamp(speed, 0, Far);
            // The top speed is never below the speed: 300 followed by 100 gives 300 for both.
            effect.SpeedMax = Math.Clamp(Math.Max(speed, movement.NextFloat()), 0, Far);

            var arc = new CellParts(row[15]);
            effect.Param0 = arc.NextFloat();
            effect.ArcAngleMin = Math.Clamp(arc.NextFloat(), -Turns, Turns);
            effect.ArcAngleMax = Math.Clamp(arc.NextFloat(), -Turns, Turns);

            var option = new CellParts(row[16]);
            // The damage test serves as a general one: anything but FALSE or false counts as true.
            effect.ActOption = IsDamageEvent(option.Next());
            effect.OptionAngleDeg = Math.Clamp(option.NextFloat(), -Turns, Turns);
            effect.OptionDistance = Math.Clamp(option.NextFloat(), -Far, Far);
            effect.OptionSpacing = Math.Clamp(option.NextFloat(), -Far, Far);

            // The prefix also catches attach words that SkillAttach doesn't know; their ActType is
            // -1, and Flies then goes by Moving.
            effect.Moving = effect.Attach.StartsWith(Moves, StringComparison.OrdinalIgnoreCase) ||
                effect.Movement != "" && !effect.Movement.Equals(NotMoving, StringComparison.OrdinalIgnoreCase);
        }

        void ReadResource(SkillEffectRow effect)
        {
            effect.Weapon = Cell(18) is "WEAPON";
            // Nothing is put between folder and file, so the folder cell must end in its own
            // separator. The ending alone decides which property is set; with another ending, as
            // for WEAPON, all three stay null.
            var file = Joined(Cell(17) is NoEffect ? default : Cell(17), Cell(18));
            if (Ends(file, ".efp"))
                effect.Effect = file.StartsWith(@"cblack\", StringComparison.OrdinalIgnoreCase) ? $@"system\{file}" : texts.Of(file);
            else if (Ends(file, ".bsr"))
                effect.Model = texts.Of(file);
            else if (Ends(file, ".wav"))
                effect.SoundResource = texts.Of(file);
        }

        /// <summary>One whole turn added to the angle, or two, tell how it is meant.</summary>
        void ReadRotation(SkillEffectRow effect)
        {
            var degrees = RefObjectTable.Int(Cell(24));
            // 90 gives mode 0, 450 gives mode 1 and 90 degrees, 800 gives mode 2 and 80. The
            // bounds belong to the lower mode, so 360 stays 360 in mode 0; negative angles become
            // 0.
            effect.RotateMode = (byte)(degrees > 720 ? 2 : degrees > 360 ? 1 : 0);
            effect.RotateDeg = Math.Max(degrees, 0) - effect.RotateMode * 360;
        }

        void ReadScript(SkillEffectRow effect)
        {
            var script = Cell(25);
            // Without a script the row keeps its defaults, such as a scale of 1.
            if (script.IsEmpty)
                return;
            effect.Script = SkillScriptFlags.Parse(script, out var rut, out var scale);
            SkillScriptParams.Parse(script, out var from, out var to, out var ms, out var charScale, out var charSeconds);
            (effect.RutDeg, effect.EffectScale, effect.MatFrom, effect.MatTo, effect.MatMs) = (rut, scale, from, to, ms);
            (effect.CharScale, effect.CharScaleSeconds) = (charScale, charSeconds);
        }

        /// <summary>A trimmed cell; nothing where the row ends earlier.</summary>
        ReadOnlySpan<char> Cell(int cell) => cell < row.Count ? row[cell].Trim() : default;

        /// <summary>
        /// Doesn't check the row's length, so use it only for cells that the section's minimum
        /// covers.
        /// </summary>
        byte Byte(int cell) => Byte(row[cell]);
        static byte Byte(ReadOnlySpan<char> cell) => SpanNumber.TryParse(cell, out byte value) ? value : (byte)0;

        string? Name(int cell)
        {
            var name = Cell(cell);
            return IsNone(name) || name is "0" ? null : texts.Of(name);
        }

        string? Sound(int cell) => Ends(Cell(cell), ".wav") ? Name(cell) : null;

        /// <summary>An effect's file; those without a folder are hits.</summary>
        string? Effect(int cell)
        {
            var name = Cell(cell);
            if (IsNone(name))
                return null;
            // The name hit becomes hiteffect\hit.efp, while system\hit.efp stays as it is.
            var file = Ends(name, ".efp") ? name.ToString() : $"{name}.efp";
            return name.ContainsAny('\\', '/') ? file : @"hiteffect\" + file;
        }

        Vec3 Vector(int cell)
        {
            var parts = new CellParts(row[cell]);
            // Arguments are evaluated from left to right, so the parts are taken as x, y and z.
            return new(Coordinate(parts.NextFloat()), Coordinate(parts.NextFloat()), Coordinate(parts.NextFloat()));

            static float Coordinate(float value) => float.IsFinite(value) ? value : 0;
        }

        ReadOnlySpan<char> Joined(ReadOnlySpan<char> folder, ReadOnlySpan<char> file)
        {
            var length = folder.Length + file.Length;
            // The old content needn't be copied, as both parts are written anew below.
            if (path.Length < length)
                path = new char[length];
            folder.CopyTo(path);
            file.CopyTo(path.AsSpan(folder.Length));
            return path.AsSpan(0, length);
        }

        /// <summary>The number that a cell begins with; whatever follows doesn't count.</summary>
        static int LeadingInt(ReadOnlySpan<char> cell)
        {
            // Ten digits hold every int and can't overflow a long, so the clamp sees the true
            // value: 9999999999 gives int.MaxValue, -25abc gives -25, and a lone sign 0.
            const int MostDigits = 10;
            var first = cell is ['-' or '+', ..] ? 1 : 0;
            var end = first;
            while (end < cell.Length && end - first < MostDigits && char.IsAsciiDigit(cell[end]))
                end++;
            return long.TryParse(cell[..end], NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var value)
                ? (int)Math.Clamp(value, int.MinValue, int.MaxValue)
                : 0;
        }

        static bool IsNone(ReadOnlySpan<char> cell) => cell.IsEmpty || cell.Equals(NoEffect, StringComparison.OrdinalIgnoreCase);
        static bool Ends(ReadOnlySpan<char> cell, string ending) => cell.EndsWith(ending, StringComparison.OrdinalIgnoreCase);
    }
}
