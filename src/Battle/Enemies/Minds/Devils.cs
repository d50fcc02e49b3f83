namespace Vornhald.Battle.Enemies;

// Two bosses that are nothing but their skills: one may begin while another still runs.

public struct FusionDevil : IBossMind
{
    public Vector2 SkillColdDownRange { get; set; }
    public float Timer { get; set; }
}

public struct HellDevil : IBossMind
{
    public Vector2 SkillColdDownRange { get; set; }
    public float Timer { get; set; }
}

sealed class FusionDevilLogicSystem : BossMindSystem<FusionDevil>
{
    protected override bool IsRestless => true;
}

sealed class HellDevilLogicSystem : BossMindSystem<HellDevil>
{
    protected override bool IsRestless => true;
}
