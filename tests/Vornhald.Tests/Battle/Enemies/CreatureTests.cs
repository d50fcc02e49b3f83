namespace Tests.Battle.Enemies;

/// <summary>A hero at the origin and creatures with behaviours.</summary>
public abstract class CreatureTests : IDisposable
{
    private protected readonly TestWorld test = TestWorld.With([.. typeof(BattleSystem).Assembly.GetTypes().Where(type =>
        type.IsSubclassOf(typeof(BattleSystem)) && !type.IsAbstract
        && (type.Namespace == "Vornhald.Battle.Enemies"
            || type.Name is "TransformSystem" or "DestroySystem" or "QuadrantSystem" or "LifeSystem" or "ReboundBuffSystem"))]);
    protected readonly Entity hero;

    protected CreatureTests()
    {
        test.Battle.Get<PathFindingGrid>().SetGrid(1, 1, 100, new(-50), [true]);
        test.Services.GetPlayerEntity = hero = test.Create(
            new Player(), new HPData(100), new Translation(0, 0), new LocalToWorld(), new Buf<DamageEvent>(), new ORCAAgent());
    }

    public void Dispose()
    {
        test.Dispose();
        Assert.Empty(test.Logged);
    }

    protected Entity Enemy(float x, params object[] more) => test.Create([
        new Enemy(), new AttackData { Atk = 10, AttackRange = 1 }, new HPData(10), new DefenseData(), new Translation(x, 0),
        new LocalToWorld(), new DirectionData(), new SpeedData(1), new UpdateDir(), new ORCAAgent(), new SpriteColor(),
        new Buf<DamageEvent>(), new Buf<ForceEvent>(), .. more]);

    protected float X(Entity who) => test.Get<Translation>(who).X;
}
