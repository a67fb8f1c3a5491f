namespace ZyrMobile.Data;

/// <summary>All that the player can set.</summary>
public sealed partial class OptionSet
{
    /// <summary>So many keys and switches have a place in the file.</summary>
    public const int KeyCount = 33, GameCount = 29;
    public const int Profiles = 2;
    public const byte WheelTurnsPages = 0, WheelMovesView = 1;
    public const byte CameraFree = 0, CameraThirdPerson = 1, CameraQuarterView = 2;
    public const int VolumeMax = 100;

    /// <summary>The key that hides players and monsters.</summary>
    public const int HideObjectKey = (int)KeyAction.HideObjects;
    public const int ShadowNone = 0, ShadowCircle = 1, ShadowDetail = 2;

    /// <summary>Effects of nobody, of the player and monsters, of everybody.</summary>
    public const int EffectsOff = 0, EffectsHitsOnly = 1, EffectsAll = 2;

    // Places in a video profile.
    public const int ShadowSlot = 1, ScenerySightSlot = 2, CharacterSightSlot = 3, WaterReflectionSlot = 4, WaterDetailSlot = 5, MetallicSheenSlot = 6,
        LightEffectSlot = 7, TextureFilteringSlot = 8, TextureDetailSlot = 9, LensFlareSlot = 10, BloomSlot = 11, DynamicAnimationSlot = 12,
        EffectQualitySlot = 13, FrameRateSlot = 14, OptimizeOutfitSlot = 15;

    public OptionSet() => ResetAll();

    /// <summary>Switches of the game, by their place in <see cref="Game"/>.</summary>
    public enum GameIndex
    {
        GameGuide, PartyInvitation, ExchangeRequest, GroundWalk, Whisper, QuickWalk, HideObject, SystemUiAutohide, QuickPartyBuff, WindowMode,
        HighSettingIntro, HideAbilityPets, OwnName, OtherName, MonsterName, NpcName, GuildName, FortressWarMark, HpWarning, MpWarning,
        WarningSound, SelfCondition, CosCondition, PartyMemberStatus, MonsterCondition, OpenGuide, ActionShortcut, CameraRotation1, CameraRotation2,
    }

    /// <summary>The video profile in use, 0 or 1.</summary>
    public byte Profile { get; set; }
    public VideoProfile[] Video { get; } = [new(), new()];
    public VideoProfile Current => Video[Profile < Profiles ? Profile : 0];
    public byte CameraView { get; set; }
    public byte CameraSensitivity { get; set; } = DefaultSensitivity;

    public int MusicVolume { get; set; }
    public int EffectVolume { get; set; }
    public int EnvironmentVolume { get; set; }
    public bool MusicOff { get; set; }
    public bool EffectOff { get; set; }
    public bool EnvironmentOff { get; set; }

    /// <summary>1 for on.</summary>
    public byte[] Game { get; } = new byte[GameCount];

    /// <summary>Key codes of the desktop by <see cref="KeyAction"/>; 0 for none.</summary>
    public uint[] Keys { get; } = new uint[KeyCount];

    /// <summary>What the mouse wheel does over the quick slots; elsewhere it always moves the view.</summary>
    public byte WheelMode { get; set; }

    /// <summary>0 to 2; see <c>ZyrSettings</c>.</summary>
    public byte RenderQuality { get; set; } = 2;

    /// <summary>30 or 60: kept in the file for others that read it.</summary>
    public int FrameRate { get; set; } = 60;

    /// <summary>0 for none.</summary>
    public byte FpsLimit { get; set; }

    /// <summary>Of the game's texts, as <see cref="TextLanguage"/> numbers them.</summary>
    public byte Language { get; set; } = TextLanguage.English;

    public bool this[GameIndex index]
    {
        get => Game[(int)index] != 0;
        set => Game[(int)index] = (byte)(value ? 1 : 0);
    }

    public bool Windowed { get => this[GameIndex.WindowMode]; set => this[GameIndex.WindowMode] = value; }
    public bool Bloom => Current.Values[BloomSlot] != 0;
    public bool WaterReflection => Current.Values[WaterReflectionSlot] != 0;
    public float ViewDistance => SightDistance(Current.Values[ScenerySightSlot]);

    public OptionSet Clone()
    {
        var copy = new OptionSet();
        copy.CopyFrom(this);
        return copy;
    }

    public void CopyFrom(OptionSet? other)
    {
        if (other == null)
            return;
        for (var i = 0; i < Profiles; i++)
            Video[i].CopyFrom(other.Video[i]);
        other.Game.CopyTo(Game, 0);
        other.Keys.CopyTo(Keys, 0);
        (Profile, CameraView, CameraSensitivity) = (other.Profile, other.CameraView, other.CameraSensitivity);
        (MusicVolume, EffectVolume, EnvironmentVolume) = (other.MusicVolume, other.EffectVolume, other.EnvironmentVolume);
        (MusicOff, EffectOff, EnvironmentOff) = (other.MusicOff, other.EffectOff, other.EnvironmentOff);
        (WheelMode, RenderQuality, FrameRate, FpsLimit, Language) =
            (other.WheelMode, other.RenderQuality, other.FrameRate, other.FpsLimit, other.Language);
    }
}
