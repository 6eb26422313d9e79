/*
 * Holds the movements of a figure as text and parses them once, when the class is first used, into
 * one machine that its users share. Idle and Walk loop, while Wave, Jump and Nod name Idle as the
 * state that follows them.
 */
namespace Fernhallow.Visitors;

/// <summary>How all figures move.</summary>
internal static class FigureClips
{
    /// <summary>
    /// In the looping states a track ends on the value it began with, so the wrap shows no jump:
    /// LegL in Walk runs -15, 15, -15 over 0.72. The states that lead to Idle end at angle 0, scale
    /// 1,1 or y 0. Whoever changes a state's length must move its last keys too.
    /// </summary>
    private const string Text = """
        state Idle 4 loop blend 0.2
          Body scale 0:1,1 1:1.01,1.02 2:1,1 3:1.01,1.02 4:1,1
          Body/Head angle 0:0 1.2:1.5 2.6:-1.5 4:0
          Body/ArmL angle 0:0 1:-4 2:0 3:-4 4:0
          Body/ArmR angle 0:0 1:4 2:0 3:4 4:0
          Body/Tail angle 0:-3 1:4 2:-3 3:4 4:-3
          Body/Head/Eyes scale 0:1,1 2.7:1,1 2.78:1,0.08 2.88:1,1 4:1,1
        state Walk 0.72 loop blend 0.12
          LegL angle 0:-15 0.36:15 0.72:-15
          LegR angle 0:15 0.36:-15 0.72:15
          Body angle 0:1.5 0.36:-1.5 0.72:1.5
          Body/ArmL angle 0:24 0.36:-24 0.72:24
          Body/ArmR angle 0:-24 0.36:24 0.72:-24
          Body/Tail angle 0:-7 0.36:7 0.72:-7
          Body/Head angle 0:-2 0.36:2 0.72:-2
          . y 0:0 0.18:0.035 0.36:0 0.54:0.035 0.72:0
        state Wave 1.6 next Idle blend 0.1
          Body/ArmR angle 0:0 0.25:125 0.5:95 0.75:130 1:95 1.25:125 1.6:0
          Body/Head angle 0:0 0.3:5 1.2:5 1.6:0
          Body/Tail angle 0:0 0.4:9 0.8:-5 1.2:9 1.6:0
        state Jump 0.9 next Idle
          . scale 0:1,1 0.15:1.08,0.86 0.3:0.95,1.08 0.6:0.95,1.05 0.7:1.08,0.88 0.9:1,1 outback
          . y 0:0 0.15:0 0.42:0.22 outquad 0.68:0 inquad 0.9:0
          Body/ArmL angle 0:0 0.15:10 0.4:-75 0.7:-10 0.9:0
          Body/ArmR angle 0:0 0.15:-10 0.4:75 0.7:10 0.9:0
        state Nod 0.8 next Idle
          Body/Head angle 0:0 0.2:-6 0.4:2 0.6:-5 0.8:0
        bool Walking true Idle Walk
        bool Walking false Walk Idle
        """;

    internal static AnimationMachine Machine { get; } = AnimationMachine.Parse(Text, nameof(FigureClips));
}
