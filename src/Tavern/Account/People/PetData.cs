namespace Vornhald.PlayerData;

/// <summary>The pets that the player has, and which of them come along.</summary>
[SavedAs("Vornhald.PlayerData.PetData")]
public sealed class PetData
{
    readonly List<PetItemData> m_PetItemList = [];
    readonly List<Guid> m_CarryPetList = [];
    readonly Dictionary<Guid, int> m_PetExpItemDic = [];

    /// <summary>His pets. One whom only a newer game knows is kept for it, but isn't among them.</summary>
    public IReadOnlyList<PetItemData> PetItemList => m_PetItemList.TrueForAll(IsKnown) ? m_PetItemList : m_PetItemList.FindAll(IsKnown);
    static bool IsKnown(PetItemData pet) => Content.Pets.Find(pet.Guid) != null;
    public IReadOnlyList<Guid> CarryPetList => m_CarryPetList;
    /// <summary>Where older saves have the food.</summary>
    public Dictionary<Guid, int> PetExpItemDic => m_PetExpItemDic;

    public PetItemData? GetPetItemData(Guid guid) => m_PetItemList.Find(pet => pet.Guid == guid);

    /// <summary>A new one comes along at once.</summary>
    public PetItemData AddPet(Guid guid)
    {
        if (GetPetItemData(guid) is { } owned)
            return owned;
        var pet = new PetItemData(guid);
        m_PetItemList.Add(pet);
        AddCarryPet(guid);
        return pet;
    }

    public void AddCarryPet(Guid guid)
    {
        if (!m_CarryPetList.Contains(guid))
            m_CarryPetList.Add(guid);
    }

    public void RemoveCarryPet(Guid guid) => m_CarryPetList.Remove(guid);
    public bool IsCarryPet(Guid guid) => m_CarryPetList.Contains(guid);
}

[SavedAs("Vornhald.PlayerData.PetItemData")]
public sealed class PetItemData
{
    readonly Guid m_Guid;
    int m_Level = 1, m_Exp;
    readonly List<Guid> m_AttributesList = [];

    PetItemData() { }

    public PetItemData(Guid guid)
    {
        m_Guid = guid;
        Learn();
    }

    public Guid Guid => m_Guid;
    /// <summary>A newer game may have raised it further than this one can.</summary>
    public int Level => Math.Min(m_Level, Content.Pets.MaxLevel);
    public int Exp => m_Exp;
    /// <summary>A trait for each level.</summary>
    public IReadOnlyList<Guid> AttributesList => m_AttributesList;

    /// <summary>Food and all else that its next level takes lie ready.</summary>
    public bool CanGrow => Content.Pets.Find(m_Guid) is { } pet && m_Level < Content.Pets.MaxLevel
        && m_Exp + Account.Instance.MaterialPackData.ExpIn<PetExpMaterial>() >= Content.Pets.GetMaxExp(m_Level)
        && Account.Instance.MaterialPackData.CanConsume(pet.MaterialList[m_Level - 1]);

    /// <summary>Never lifts the level: that takes materials, too.</summary>
    public void AddExp(int exp) => m_Exp += exp;

    /// <summary>Whoever calls it has taken the price.</summary>
    public void LevelUp()
    {
        m_Exp -= Content.Pets.GetMaxExp(m_Level);
        m_Level++;
        Learn();
    }

    void Learn()
    {
        if (Draw(static attribute => attribute.Rarity == AttributeRarity.White) is { } learned)
            m_AttributesList.Add(learned.Guid);
    }

    PetAttributeBaseConfig? Draw(Func<PetAttributeBaseConfig, bool> allowed)
    {
        if (Content.Pets.Find(m_Guid) is not { } pet)
            return null;
        PetAttributeBaseConfig[] candidates = [.. pet.AttributeList.Select(static attribute => attribute.Value).OfType<PetAttributeBaseConfig>()
            .Where(allowed)];
        return Weighted.Pick(candidates, pet.Weight);
    }

    /// <summary>Puts another trait in the place of this one, by chance. Empty when there is no other, or it isn't there.</summary>
    public Guid ResetAttribute(Guid old, int index)
    {
        if (m_AttributesList.ElementAtOrDefault(index) != old || Draw(attribute => attribute.Guid != old) is not { } drawn)
            return Guid.Empty;
        return m_AttributesList[index] = drawn.Guid;
    }

    public void ReplaceAttribute(Guid old, Guid other)
    {
        int place = m_AttributesList.IndexOf(old);
        if (place >= 0)
            m_AttributesList[place] = other;
    }
}
