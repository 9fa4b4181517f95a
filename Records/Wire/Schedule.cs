using Tarnwick.Records.Core;

namespace Tarnwick.Records.Wire;

/// One page of the calendar's answer.
public sealed class SchedulerSearchResponse : BaseResponse
{
    public ScheduleResponseEvent? events;
}

public sealed class ScheduleResponseEvent
{
    public List<ScheduleEvent>? content;
    public bool last;
    public int? totalPages,
        totalElements,
        number,
        size,
        numberOfElements;
}
