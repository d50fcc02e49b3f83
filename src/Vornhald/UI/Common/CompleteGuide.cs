using System.Globalization;

namespace Vornhald.UI;

/// <summary>
/// Reports that a step of a lesson is done as soon as its object is shown. In a layout: <c>guide=英雄管理:3</c>.
/// </summary>
public sealed class CompleteGuide(string groupId, int id) : Component
{
    /// <summary>The lessons by the names under which they are reported.</summary>
    static readonly string[] groups = ["新手战斗", "雕像", "地图选择", "英雄管理前置对话", "英雄管理", "武器管理", "抽卡"];

    protected override void OnStart()
    {
        if (groups.Contains(groupId))
            Reports.CompleteGuide(groupId, id, ifSkip: false);
    }

    internal static void Add(SceneObject thing, string step)
    {
        if (step.Split(':') is not [var group, var id] || !int.TryParse(id, CultureInfo.InvariantCulture, out int number))
            throw new InvalidOperationException($"guide={step} on {thing.Path}: write the lesson and the step, such as guide={groups[0]}:1.");
        thing.Add(new CompleteGuide(group, number));
    }
}
