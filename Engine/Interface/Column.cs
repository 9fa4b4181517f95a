namespace Tarnwick.Engine;

/// Children from top to bottom.
public class Column() : Stack(1);
