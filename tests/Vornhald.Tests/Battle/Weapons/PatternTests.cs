namespace Tests.Battle.Weapons;

/// <summary>How the shots of an attack are laid out around an aim straight up.</summary>
public sealed class PatternTests
{
    static GenerateJob[] Attack(int count, EmissionData step)
    {
        var weapon = new EquipmentData { BulletSize = 1, BulletRange = 2 };
        var rng = new Rng(3);
        return [.. Enumerable.Range(0, count).Select(i =>
            WeaponSystemUtility.CreateGenerateJob(i, count, weapon, ref rng, [step], isLastAttack: true))];
    }

    [Theory]
    [InlineData(SpawnAngleRangeType.ZeroAngle, 2, new float[] { 0, 0 })]
    [InlineData(SpawnAngleRangeType.AllRound, 4, new float[] { 0, 90, 180, 270 })]
    [InlineData(SpawnAngleRangeType.IntervalSectorDistribution, 3, new float[] { 0, 30, -30 })]
    [InlineData(SpawnAngleRangeType.IntervalSectorDistribution, 4, new float[] { -15, 15, -45, 45 })]
    [InlineData(SpawnAngleRangeType.AngularRangeSectorDistribution, 1, new float[] { 10 })]
    [InlineData(SpawnAngleRangeType.AngularRangeSectorDistribution, 3, new float[] { 10, 40, -20 })]
    [InlineData(SpawnAngleRangeType.AngularStaggeredDistribution, 1, new float[] { 0 })]
    [InlineData(SpawnAngleRangeType.AngularStaggeredDistribution, 2, new float[] { 10, -10 })]
    [InlineData(SpawnAngleRangeType.AngularStaggeredDistribution, 3, new float[] { 0, 10, -10 })]
    public void Fans(SpawnAngleRangeType type, int count, float[] degrees)
    {
        GenerateJob[] shots = Attack(count, new EmissionData
        {
            SpawnAngleRangeType = type, BulletAngleInterval = 30, BulletAngleSectorRange = new(-20, 40), BulletAngleOffsetParam = 20,
        });
        Assert.Equal(degrees, shots.Select(shot => MathF.Round(shot.CurrentAngle * 180 / MathF.PI, 2)));
    }

    [Theory]
    [InlineData(TranslationOffsetType.Interval, false, 3, new float[] { 0, 2, -2 })]
    [InlineData(TranslationOffsetType.UniformDistribution, false, 4, new float[] { -0.25f, 0.25f, -0.75f, 0.75f })]
    [InlineData(TranslationOffsetType.UniformDistribution, true, 4, new float[] { -0.75f, -0.25f, 0.25f, 0.75f })]
    [InlineData(TranslationOffsetType.CrossDistribution, false, 2, new float[] { 1, -1 })]
    [InlineData(TranslationOffsetType.Constant, false, 2, new float[] { 2, 2 })]
    public void Lines_across_the_aim(TranslationOffsetType type, bool acrossAim, int count, float[] left)
    {
        GenerateJob[] shots = Attack(count, new EmissionData
        {
            EmissionDataType = EmissionDataType.Translation, TranslationOffsetType = type, TranslationOffSetriation = acrossAim,
            TranslationOffsetParam = new Vector2(0, 2),
        });
        Assert.Equal(left, shots.Select(shot => -shot.CurrentPos.X));
        Assert.All(shots, shot => Assert.Equal(0, shot.CurrentPos.Y));
    }

    [Fact]
    public void Shots_from_the_side_meet_ahead()
    {
        var weapon = new EquipmentData { BulletRange = 2 };
        var rng = new Rng(3);
        GenerateJob shot = WeaponSystemUtility.CreateGenerateJob(0, 1, weapon, ref rng,
        [
            new EmissionData
            {
                EmissionDataType = EmissionDataType.Translation, TranslationOffsetType = TranslationOffsetType.Constant,
                TranslationOffsetParam = new Vector2(0, 4),
            },
            new EmissionData
            {
                SpawnAngleRangeType = SpawnAngleRangeType.Converge, BulletConvergeRadius = 2, ConvergeRadiusMulByBulletRange = true,
            },
        ], isLastAttack: true);
        Vector2 way = EcsMath.ToVector(shot.CurrentAngle);
        Assert.Equal(way.X, way.Y, 4);
    }
}
