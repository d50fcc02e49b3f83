using System.Reflection;

namespace Vornhald.Config;

/// <summary>Whatever goes by a pet's level has to be there for each.</summary>
static class PetRules
{
    internal static void Check(PetBaseConfig pet, int levels, Action<bool, string> demand)
    {
        string file = Database.FileOf(pet) ?? $"The pet {pet.Name}";
        demand(pet.MaterialList.Count >= levels - 1, $"{file}: MaterialList has to tell for {levels - 1} levels what it takes to leave them.");
        foreach (FieldInfo field in pet.GetType().GetFields())
        {
            int? numbers = field.GetValue(pet) switch
            {
                List<float> list => list.Count,
                List<int> list => list.Count,
                GhostWitchBuffValue value => value.ValueList.Count,
                _ => null,
            };
            bool isIdle = pet.NoActiveSkill && field.DeclaringType == typeof(PetBaseConfig);
            demand(numbers is null || numbers >= levels || isIdle, $"{file}: {field.Name} needs a number for each of {levels} levels.");
        }
    }
}
