namespace ZyrMobile.Data;

/// <summary>How objects show hits and deaths: by their own row, else that of the object they derive from, else the file's first.</summary>
public sealed class CharacterInfoRecords
{
    readonly GameData data;
    readonly CharacterEffectInfo? standard;

    CharacterInfoRecords(GameData data)
    {
        this.data = data;
        standard = Of(data.Effects.FirstCharacterCode);
    }

    public static CharacterInfoRecords Build(GameData data)
    {
        ArgumentNullException.ThrowIfNull(data);
        return new(data);
    }

    /// <param name="originId">See <see cref="OriginId"/>; 0 for none.</param>
    public CharacterEffectInfo? Find(uint objectId, uint originId) =>
        Of(data.GetObject(objectId)?.CodeName) ?? (originId == 0 ? null : Of(data.GetObject(originId)?.CodeName)) ?? standard;

    /// <summary>The object that another derives from, 0 for none.</summary>
    public uint OriginId(RefObject? row) => data.ObjectByCodeName(row?.OriginCodeName)?.Id ?? 0;

    CharacterEffectInfo? Of(string? code) => code is null ? null : data.Effects.Characters.GetValueOrDefault(code);
}
